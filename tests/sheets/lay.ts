import { readdirSync, writeFileSync } from 'node:fs'

/** Not in the folder of the runs' own output, which each run empties: a run of one screen keeps the other pictures. */
export const FOLDER = 'test-results/sheets'
export const THEMES = ['orange', 'green']

const STYLE = 'figure { display: inline-block; width: 360px; margin: 8px } img { outline: 1px solid #ccc }'

/** Lays the pictures of each theme side by side. */
export default function lay() {
  for (const theme of THEMES) {
    const figures = readdirSync(`${FOLDER}/${theme}`).map(
      (file) => `<figure><img src="${theme}/${file}" alt=""><figcaption>${file}</figcaption></figure>`,
    )
    writeFileSync(`${FOLDER}/${theme}.html`, `<!doctype html><style>${STYLE}</style>${figures.join('')}`)
    console.log(`${FOLDER}/${theme}.html`)
  }
}
