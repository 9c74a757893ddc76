import { type Query, del, getList, path, post } from '@/api/request'
import type { SystemConfig } from './types'

const ADMIN_CONFIGS_API = path`/admin/configs`

export const configsPerPage = 15

export const fetchAdminConfigs = (query: Query) =>
  getList<SystemConfig>(ADMIN_CONFIGS_API, 'Error fetching configurations:', {
    ...query,
    per_page: configsPerPage,
  })

export type SystemConfigFields = Omit<SystemConfig, 'id'>

interface Force {
  /** Sent only if "Force System Update" is checked. */
  force_system_update?: true
}

export const createAdminConfig = (fields: SystemConfigFields) =>
  post(ADMIN_CONFIGS_API, 'Error creating configuration:', fields)

export const updateAdminConfig = (id: number, fields: SystemConfigFields & Force) =>
  post(path`${ADMIN_CONFIGS_API}/${id}`, `Error updating configuration with ID ${id}:`, fields)

export const deleteAdminConfig = (id: number) =>
  del(path`${ADMIN_CONFIGS_API}/${id}`, `Error deleting configuration with ID ${id}:`)

export const bulkUpdateAdminConfigs = (
  changes: { configs: Pick<SystemConfig, 'key' | 'value'>[] } & Force,
) => post(path`${ADMIN_CONFIGS_API}/bulk`, 'Error bulk updating configurations:', changes)
