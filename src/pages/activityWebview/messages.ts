/** A web page posts one message or a list of them; only the first counts. */
export function asksBackToApp(posted: unknown) {
  const first: unknown = Array.isArray(posted) ? posted[0] : posted
  return typeof first === 'object' && first !== null && 'type' in first && first.type === 'backToApp'
}
