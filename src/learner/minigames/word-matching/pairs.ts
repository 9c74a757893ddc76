import type { LevelRules, LevelRun } from '../levels/useLevelGame'

export interface MatchingPair {
  id: number
  english: string
  vietnamese: string
  emoji: string
  /** Translation key of the hint. */
  hintKey: string
}

export type Side = 'english' | 'vietnamese'

/** A card that shows one language of a pair. */
export interface Choice {
  word: MatchingPair
  type: Side
}

const pairs = [
  ['Apple', 'Táo', '🍎'],
  ['Book', 'Sách', '📚'],
  ['Cat', 'Mèo', '🐱'],
  ['Dog', 'Chó', '🐕'],
  ['House', 'Nhà', '🏠'],
  ['Water', 'Nước', '💧'],
  ['Beautiful', 'Đẹp', '🌸'],
  ['Computer', 'Máy tính', '💻'],
  ['Family', 'Gia đình', '👨‍👩‍👧‍👦'],
  ['Friend', 'Bạn bè', '👫'],
  ['Happy', 'Vui vẻ', '😊'],
  ['School', 'Trường học', '🏫'],
  ['Adventure', 'Phiêu lưu', '🗺️'],
  ['Knowledge', 'Kiến thức', '🧠'],
  ['Language', 'Ngôn ngữ', '🗣️'],
  ['Mountain', 'Núi', '⛰️'],
  ['Ocean', 'Đại dương', '🌊'],
  ['Success', 'Thành công', '🎯'],
].map(([english, vietnamese, emoji], i): MatchingPair => ({
  id: i + 1,
  english: english!,
  vietnamese: vietnamese!,
  emoji: emoji!,
  hintKey: `${english!.toLowerCase()}Hint`,
}))

export const pairsPerLevel = 6

export const getLevelPairs = (level: number) =>
  pairs.slice((level - 1) * pairsPerLevel, level * pairsPerLevel)

export const rules: LevelRules = {
  name: 'wordMatching',
  getTimeLimit: (level) => 120 + 30 * (level - 1),
  getBonus: ({ level, secondsLeft, hasFullLives }) =>
    100 * level + 5 * secondsLeft + (hasFullLives ? 200 : 0),
  hint: { cost: 20, milliseconds: 5000 },
  bonusDelay: 1000,
}

export const calculatePoints = ({ streak, secondsLeft, level }: LevelRun) =>
  50 + 10 * streak + Math.floor(secondsLeft / 10) + 20 * level
