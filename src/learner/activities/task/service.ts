import { getList, path } from '@/api/request'
import { TASK_PROGRESSES_API } from '@/learner/activity-kit/service'
import type { TaskProgress } from './types'

/** Loads all steps of a task, in playing order. */
export const fetchTaskProgresses = (taskId: string) =>
  getList<TaskProgress>(
    path`${TASK_PROGRESSES_API}/${taskId}/progresses`,
    'Error fetching tasks:',
    {
      search: '',
      page: 1,
      limit: 0, // all steps
      sortBy: 'created_at',
      sortOrder: 'desc',
      task_id: taskId, // the API expects the id here, too
    },
  )
