/*
 * Checks who hears the messages of a door, using a real socket server and four listeners. They
 * hold a made-up token, the token of another cabinet, one for the same code from a different
 * sign-in, and the door's own. All four subscribe to the same device before the door is opened,
 * and only the last may hear the opening.
 */
import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, onTestFinished, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { apiConfig } from '../../http'
import { signIn } from '../../testing'
import { acceptSocket } from './messaging'

const CHECK = `${apiConfig.app}/companyMachineCheck`

test("an opening is heard by those alone who hold that door's token and have subscribed to it", async () => {
  // Port 0 lets the system pick a free one, which listen reads back from the server's address.
  const server = createServer().on('upgrade', acceptSocket).listen(0)
  onTestFinished(() => void server.close())
  const [own, other] = [await signIn('13800000001', 2000), await signIn('13800000011', 2000)]
  const doorOf = async (who: typeof own, code: string) =>
    (await who.get(`${CHECK}/getMachineDoorStatusInfo/${code}`)).data

  async function listen(token: string, deviceId: number) {
    const socket = new WebSocket(`ws://localhost:${(server.address() as AddressInfo).port}/messaging/${token}`)
    onTestFinished(() => socket.terminate())
    const heard: string[] = []
    // Cuts each message down to its keyword, so the comparison doesn't depend on the rest of the
    // text. A message without one is noted as '' and would still show up. The handler is set
    // before waiting for the socket to open, so an early message isn't missed.
    socket.on('message', (text) => heard.push(String(text).match(/authError|heartBeat|openLock/)?.[0] ?? ''))
    await once(socket, 'open')
    socket.send(JSON.stringify({ type: 'sub', topic: `/device/QMV-PRO/${deviceId}/message/*/*` }))
    return heard
  }

  const door = await doorOf(own, 'QM2000001')
  const heard = [
    await listen('guessed', door.deviceId),
    await listen((await doorOf(own, 'QM2000003')).websocketBO.token, door.deviceId),
    await listen((await doorOf(other, 'QM2000001')).websocketBO.token, door.deviceId),
    await listen(door.websocketBO.token, door.deviceId),
  ]
  // Waits for the heartBeat, so that the door isn't opened before the last subscription is in
  // place.
  await vi.waitFor(() => expect(heard[3]).toEqual(['heartBeat']))
  await own.get(`${CHECK}/openDoorAndVideo/2000001/DEFAULT_DOOR?openDoorChannel=APP`)
  await vi.waitFor(() => expect(heard[3]).toContain('openLock'))
  // Looked at only once the opening has reached the last listener. The third has a heartBeat of
  // its own, so it was listening and still didn't hear the opening.
  expect(heard.slice(0, 3)).toEqual([['authError'], [], ['heartBeat']])
})
