// Runs the stages of `npm test` side by side. Each one's output is printed whole when it ends.
import { spawn } from 'node:child_process'

function run(stage) {
  const start = Date.now()
  const child = spawn(`npm run --silent ${stage}`, { shell: true, stdio: ['ignore', 'pipe', 'pipe'] })
  const output = []
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (chunk) => output.push(chunk))
  return new Promise((resolve) =>
    child.on('close', (code) => {
      const seconds = Math.round((Date.now() - start) / 1000)
      console.log(`${Buffer.concat(output)}${code === 0 ? '✓' : '✗'} ${stage} (${seconds} s)\n`)
      resolve(code === 0 ? [] : [stage])
    }),
  )
}

const together = async (...stages) => (await Promise.all(stages)).flat()

// The build writes the types of the tags and of the page files, and the walks go through it.
const afterBuild = (failed) => (failed.length > 0 ? failed : together(run('types'), run('walks')))

const failed = await together(run('lint'), run('rules'), run('build:demo').then(afterBuild))
if (failed.length > 0) {
  console.error(`Failed: ${failed.join(', ')}`)
  process.exitCode = 1
}
