import type { OrganizationId, OrganizationNode } from '@/api/organizations/organization'

type Nodes = readonly OrganizationNode[]
type Ids = readonly OrganizationId[]

/** An id is a number in one reply and a text in the next. */
export const keyOf = (node: OrganizationNode) => String(node.organizationId)
export const childrenOf = (node: OrganizationNode) => node.children ?? []

/** Each parent before its children. */
export function nodesOf(roots: Nodes, found: OrganizationNode[] = []) {
  for (const node of roots) {
    found.push(node)
    nodesOf(childrenOf(node), found)
  }
  return found
}

export const idsOf = (roots: Nodes) => nodesOf(roots).map((node) => node.organizationId)

/** The nodes of these ids and all above them, each child before its parent. */
export function pathsTo(roots: Nodes, ids: Ids) {
  const wanted = new Set(ids.map(String))
  const found: OrganizationNode[] = []
  function visit(node: OrganizationNode) {
    const before = found.length
    node.children?.forEach(visit)
    if (found.length > before || wanted.has(keyOf(node))) found.push(node)
  }
  roots.forEach(visit)
  return found
}

export type Mark = 'checked' | 'half'

/**
 * The marks by key. A parent is checked when all its children are, whatever the ids say of itself; `asGiven`, it is
 * checked when the ids name it.
 */
export function marksOf(roots: Nodes, ids: Ids, asGiven = false) {
  const given = new Set(ids.map(String))
  const marks = new Map<string, Mark>()
  function visit(node: OrganizationNode): Mark | undefined {
    const below = childrenOf(node).map(visit)
    const key = keyOf(node)
    const isChecked = asGiven || below.length === 0 ? given.has(key) : below.every((mark) => mark === 'checked')
    const mark = isChecked ? 'checked' : below.some(Boolean) ? 'half' : undefined
    if (mark) marks.set(key, mark)
    return mark
  }
  for (const root of roots) visit(root)
  return marks
}

/** What the marks say: the ids of all checked nodes, each parent before its children. */
export function getCheckedData(roots: Nodes, ids: Ids) {
  const marks = marksOf(roots, ids)
  return idsOf(roots).filter((id) => marks.get(String(id)) === 'checked')
}

/**
 * The ids once some nodes and all below them have been ticked or unticked. They are then what the marks say;
 * `asGiven`, only those branches and the nodes above them change, so that ids without a mark or a node stay.
 */
export function withBranches(roots: Nodes, ids: Ids, branches: Nodes, isTicked: boolean, asGiven = false) {
  const keys = new Set(branches.map(keyOf))
  const paths = pathsTo(roots, [...keys])
  const within = new Set(nodesOf(paths.filter((node) => keys.has(keyOf(node)))))
  const given = new Map(ids.map((each) => [String(each), each]))
  for (const node of within) {
    if (isTicked) given.set(keyOf(node), node.organizationId)
    else given.delete(keyOf(node))
  }
  if (!asGiven) return getCheckedData(roots, [...given.values()])
  for (const parent of paths.filter((node) => !within.has(node))) {
    if (childrenOf(parent).every((child) => given.has(keyOf(child)))) given.set(keyOf(parent), parent.organizationId)
    else if (!isTicked) given.delete(keyOf(parent))
  }
  return [...given.values()]
}

export const isNamed = (node: OrganizationNode, text: string) =>
  (node.organizationName ?? '').toLowerCase().includes(text.toLowerCase())

/** The uppermost nodes of that name. A search finds them with all below them. */
export const namedNodes = (roots: Nodes, text: string): OrganizationNode[] =>
  roots.flatMap((node) => (isNamed(node, text) ? [node] : namedNodes(childrenOf(node), text)))

/** What a search finds, and the way down to it. */
export function matchingBranches(roots: Nodes, text: string): OrganizationNode[] {
  return roots.flatMap((node) => {
    if (isNamed(node, text)) return [node]
    const children = matchingBranches(childrenOf(node), text)
    return children.length > 0 ? [{ ...node, children }] : []
  })
}

interface TreeRow {
  node: OrganizationNode
  level: number
}

/** What is in sight from top to bottom, while the nodes of these keys are open. */
export const rowsOf = (nodes: Nodes, open: ReadonlySet<string>, level = 0): TreeRow[] =>
  nodes.flatMap((node) => [
    { node, level },
    ...(open.has(keyOf(node)) ? rowsOf(childrenOf(node), open, level + 1) : []),
  ])

/** There are nodes, and the ids name each of them. */
export function holdsAll(roots: Nodes, ids: Ids) {
  const given = new Set(ids.map(String))
  return roots.length > 0 && nodesOf(roots).every((node) => given.has(keyOf(node)))
}
