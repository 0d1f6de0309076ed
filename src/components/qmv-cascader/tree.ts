export interface Branching<Node> {
  children?: readonly Node[] | null
}

/** From the top down to the node that `isWanted`; empty if there is none. A city may share its province's code: the lower wins. */
export function pathTo<Node extends Branching<Node>>(
  nodes: readonly Node[],
  isWanted: (node: Node) => boolean,
): Node[] {
  for (const node of nodes) {
    const below = pathTo(node.children ?? [], isWanted)
    if (below.length > 0 || isWanted(node)) return [node, ...below]
  }
  return []
}

export interface Option<Node> {
  text: string
  value: string
  node: Node
  children?: Option<Node>[]
}

/** The tree as Vant needs it: no value occurs twice, and a node that ends a choice has no `children`, not even empty ones. */
export function optionsOf<Node extends Branching<Node>>(
  nodes: readonly Node[],
  textOf: (node: Node) => string,
  above = '',
): Option<Node>[] {
  return nodes.map((node, index) => {
    const value = `${above}/${index}`
    const children = node.children?.length ? optionsOf(node.children, textOf, value) : undefined
    return { text: textOf(node), value, node, children }
  })
}
