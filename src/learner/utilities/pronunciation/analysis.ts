export interface PronunciationAnalysis {
  /** All scores are between 0 and 100. */
  overallScore: number
  accuracy: number
  fluency: number
  pronunciation: number
  suggestions: string[]
  detailedAnalysis: { word: string; score: number; issue?: string }[]
}

const getRandomScoreFrom = (min: number) => min + Math.floor(Math.random() * (100 - min))

/** Returns random scores, because there is no real analysis yet. The page tells learners that this is an example. */
export const createExampleAnalysis = (): PronunciationAnalysis => ({
  overallScore: getRandomScoreFrom(70),
  accuracy: getRandomScoreFrom(75),
  fluency: getRandomScoreFrom(80),
  pronunciation: getRandomScoreFrom(65),
  suggestions: [
    "Tập trung vào âm 'th' trong từ 'the'",
    'Cải thiện nhịp điệu và tốc độ nói',
    'Chú ý đến trọng âm của từ',
  ],
  detailedAnalysis: [
    { word: 'Hello', score: 95 },
    { word: 'how', score: 85, issue: 'Âm /h/ cần rõ ràng hơn' },
    { word: 'are', score: 78, issue: 'Trọng âm chưa chính xác' },
    { word: 'you', score: 92 },
    { word: 'today', score: 88, issue: 'Âm cuối /deɪ/ cần kéo dài hơn' },
  ],
})

const scoreColors = [
  { minScore: 90, text: 'text-green-800', tint: 'bg-green-50' },
  { minScore: 80, text: 'text-blue-800', tint: 'bg-blue-50' },
  { minScore: 70, text: 'text-yellow-800', tint: 'bg-yellow-50' },
  { minScore: 0, text: 'text-red-800', tint: 'bg-red-50' },
]

export const getScoreColors = (score: number) =>
  scoreColors.find(({ minScore }) => score >= minScore)!
