export interface PronunciationAnalysis {
  /** Out of 100; the others are percentages. */
  overallScore: number
  accuracy: number
  fluency: number
  pronunciation: number
  suggestions: string[]
  detailedAnalysis: { word: string; score: number; issue?: string }[]
}

const draw = (least: number, range: number) => least + Math.floor(Math.random() * range)

/** An example of what an analysis looks like. It knows nothing of the recording, and its panel says so. */
export const exampleAnalysis = (): PronunciationAnalysis => ({
  overallScore: draw(70, 30),
  accuracy: draw(75, 25),
  fluency: draw(80, 20),
  pronunciation: draw(65, 35),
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

const bands = [
  { from: 90, text: 'text-green-800', tint: 'bg-green-50' },
  { from: 80, text: 'text-blue-800', tint: 'bg-blue-50' },
  { from: 70, text: 'text-yellow-800', tint: 'bg-yellow-50' },
  { from: 0, text: 'text-red-800', tint: 'bg-red-50' },
]

export const bandOf = (score: number) => bands.find(({ from }) => score >= from)!
