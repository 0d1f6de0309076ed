import { Hono } from 'hono'
import { accounts } from './accounts'
import { activityPages } from './activities'
import { bucket, uploads } from './bucket'
import { cabinetCommands } from './cabinetCommands'
import { cabinetSettings } from './cabinetSettings'
import { cabinets } from './cabinets'
import { dictionaries } from './dictionaries'
import { documents } from './documents'
import { finance } from './finance'
import { goods } from './goods'
import { home } from './home'
import { area, Refusal } from './http'
import { ipEcho } from './ipEcho'
import { messages } from './messages'
import { orders } from './orders'
import { organizations } from './organizations'
import { passwords } from './passwords'
import { pictures } from './pictures'
import { session } from './session'
import { statistics } from './statistics'
import { strategies } from './strategies'
import { tokens } from './tokens'
import { upgradeCheck, versions } from './versions'
import { workOrders } from './workOrders'
import { createWorld, type Deployment, type World } from './world'

/** The business areas, answered by both deployments. */
const areas = [
  accounts,
  session,
  dictionaries,
  versions,
  cabinets,
  cabinetCommands,
  cabinetSettings,
  orders,
  passwords,
  goods,
  strategies,
  uploads,
  statistics,
  home,
  finance,
  messages,
  organizations,
  workOrders,
]

/** Stand-ins for what lies outside the back end, served under /local. */
const outside = [activityPages, bucket, documents, ipEcho, pictures, upgradeCheck]

function deployment(name: Deployment) {
  const worlds = new Map<string, World | undefined>()
  const server = area().use(async (c, next) => {
    c.set('worldOf', (mobile) => {
      if (!worlds.has(mobile)) worlds.set(mobile, createWorld(mobile, name))
      return worlds.get(mobile)
    })
    await next()
  })
  for (const each of [tokens(), ...areas]) server.route('/', each)
  return server
}

export function createBackEnd() {
  const [publicOne, privateOne] = [deployment('public'), deployment('private')]
  const server = new Hono()
  for (const each of outside) server.route('/local', each)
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
