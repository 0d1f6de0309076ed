import DOMPurify from 'dompurify'

const words = (text: string) => text.split(/\s+/)

const ALLOWED = {
  ALLOWED_TAGS: words(`p div span br hr h1 h2 h3 h4 h5 h6 blockquote pre code ul ol li a img
    b strong i em u s del sub sup table thead tbody tfoot tr th td`),
  ALLOWED_ATTR: words('href src alt colspan rowspan start style'),
  ALLOW_DATA_ATTR: false,
  ALLOW_ARIA_ATTR: false,
}

/** What an editor sets on text. Nothing here can lay a notice over the app's own controls or load anything. */
const TEXT_STYLES = words(
  'color background-color font-size font-style font-weight text-align text-decoration-line text-indent',
)

/** Rich text from outside, reduced to text, links, tables and pictures. Pictures lose their own sizes. */
export function formatHtml(html: string) {
  const content = DOMPurify.sanitize(html, { ...ALLOWED, RETURN_DOM_FRAGMENT: true }) ?? new DocumentFragment()
  for (const element of content.querySelectorAll<HTMLElement>('[style]')) {
    const kept = TEXT_STYLES.map((name) => [name, element.style.getPropertyValue(name)] as const)
    element.removeAttribute('style')
    for (const [name, value] of kept) element.style.setProperty(name, value)
  }
  return content
}
