/*
 * Checks a permission against the codes in the stored user information, and runs a guarded action
 * or shows a toast instead.
 */
import { toast } from './feedback'
import { grants, type PermissionKey } from './permissionTable'
import { getUserInfo } from './storageUtil'

/**
 * Without a stored user or a list of codes, everything is refused.
 */
export const hasPermission = (key: PermissionKey) => grants(getUserInfo()?.permissions ?? [], key)

export function limitClick(key: PermissionKey, action: () => unknown): void
export function limitClick<T>(key: PermissionKey, action: (argument: T) => unknown, argument: T): void
export function limitClick<T>(key: PermissionKey, action: (argument?: T) => unknown, argument?: T) {
  if (hasPermission(key)) action(argument)
  else toast('暂无权限')
}
