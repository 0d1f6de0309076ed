import login from '@/pages/login/login.vue'
import { LOGIN_PAGE } from '@/routes'

export async function loadPageFile(path: string) {
  // The login page comes with the app: logging out must work without a line.
  if (path === LOGIN_PAGE) return login
  // The table names every file of every page, and the login page needs none of them.
  const { files } = await import('./pageTable')
  const load = files[`..${path}.vue`]
  if (!load) throw new Error(`${path} has no file`)
  return load()
}
