import type { LearningStyle } from '@/session/learnerProfile'

/** Offered if the learning styles can't be loaded, or if the response has none. */
export const DEFAULT_LEARNING_STYLES: LearningStyle[] = [
  {
    id: 1,
    name: 'Thị giác',
    description:
      'Học tốt nhất thông qua việc nhìn thông tin, như hình ảnh, sơ đồ và hướng dẫn bằng văn bản',
  },
  {
    id: 2,
    name: 'Thính giác',
    description:
      'Học tốt nhất thông qua việc nghe thông tin, như bài giảng, thảo luận và bản ghi âm',
  },
  {
    id: 3,
    name: 'Đọc/Viết',
    description: 'Học tốt nhất thông qua việc đọc và viết thông tin, như sách, bài báo và ghi chép',
  },
  {
    id: 4,
    name: 'Vận động',
    description:
      'Học tốt nhất thông qua các hoạt động thể chất và trải nghiệm thực tế, như đóng vai và bài tập tương tác',
  },
  {
    id: 5,
    name: 'Đa phương thức',
    description:
      'Học thông qua sự kết hợp của nhiều phong cách học tập, thích nghi với các phương pháp giảng dạy khác nhau',
  },
]
