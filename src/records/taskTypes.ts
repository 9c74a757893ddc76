/** The types of steps in a speaking task. */
export const TASK_PROGRESS_TYPES = [
  { value: 'guide', label: 'Hướng dẫn, Gợi ý' },
  { value: 'video', label: 'Video Hướng dẫn' },
  { value: 'speak', label: 'Nói theo câu mẫu' },
  { value: 'fill', label: 'Nói với câu có từ ẩn' },
  { value: 'speak_hidden', label: 'Nói với câu ẩn' },
  { value: 'listen_repeat', label: 'Nghe và lặp lại' },
] as const

export type TaskProgressType = (typeof TASK_PROGRESS_TYPES)[number]['value']
