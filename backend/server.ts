import { Hono } from 'hono'
import { area, type Env, Refusal } from './http'
import { tokens } from './tokens'
import { createWorld, type Deployment, type Logins, type World } from './world'

export { acceptSocket } from './areas/detection/messaging'

/** What a file below `areas/` may export to be served. */
interface AreaFile {
  /** Answered by both deployments. */
  calls?: Hono<Env>
  /** Stands in for something outside the back end, and is served under /local. */
  standIn?: Hono
}

const files = Object.values(import.meta.glob<AreaFile>(['./areas/**/*.ts', '!**/*.test.ts'], { eager: true }))
export const areas = files.flatMap((file) => file.calls ?? [])
const standIns = files.flatMap((file) => file.standIn ?? [])

/** A world takes some 8 MB, and every walk makes one. */
const MOST_WORLDS = 100

function deployment(name: Deployment, logins: Logins) {
  /** The one that has been out of use for longest stands first. */
  const worlds = new Set<World>()
  function noteUse(world: World | undefined) {
    if (!world) return
    worlds.delete(world)
    const [oldest] = worlds.add(world)
    if (!oldest || worlds.size <= MOST_WORLDS) return
    worlds.delete(oldest)
    for (const [mobile, login] of logins) if (login.world === oldest) logins.delete(mobile)
  }

  const server = area().use(async (c, next) => {
    c.set('loginOf', (mobile) => {
      if (!logins.has(mobile)) noteUse(createWorld(mobile, name, logins))
      return logins.get(mobile)
    })
    await next()
    noteUse(c.get('tokenLogin')?.world)
  })
  for (const each of [tokens(), ...areas]) server.route('/', each)
  return server
}

export function createBackEnd(publicLogins: Logins = new Map()) {
  const [publicOne, privateOne] = [deployment('public', publicLogins), deployment('private', new Map())]
  const server = new Hono()
  for (const each of standIns) server.route('/local', each)
  for (const each of [publicOne, privateOne]) {
    each.notFound((c) => c.json({ code: 404, message: '接口不存在' }))
    each.onError((error, c) => {
      if (error instanceof Refusal) return c.json({ code: error.code, message: error.message }, error.status)
      console.error(error)
      return c.json({ code: 500, message: '服务器内部错误' })
    })
  }
  // Mounted, not routed: neither deployment may see the other's tokens.
  return server.mount('/private', privateOne.fetch).mount('/', publicOne.fetch)
}
