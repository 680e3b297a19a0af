/** `npm test`: lint, unit tests and builds side by side, then the journeys, which get the machine to themselves. */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { availableParallelism, totalmem } from 'node:os';

/** The longest first. "phone:check" begins with the production build. */
const stages = ['phone:check', 'check', 'unit', 'build:demo'];
/** A stage takes about two cores and 3 GB. */
const memory = Math.min(totalmem(), process.constrainedMemory() || Infinity);
const atOnce = Math.max(1, Math.floor(Math.min(availableParallelism() / 2, memory / 3e9)));

const failed: string[] = [];

/** Beside others a stage prints when it has ended, so that their lines don't mix. */
async function run(name: string, command: string, besideOthers: boolean): Promise<void> {
  const began = Date.now();
  const child = spawn(command, { shell: true, stdio: besideOthers ? ['ignore', 'pipe', 'pipe'] : 'inherit' });
  const output: Buffer[] = [];
  for (const stream of [child.stdout, child.stderr]) stream?.on('data', (chunk: Buffer) => output.push(chunk));
  const [code] = (await once(child, 'close')) as [number | null];
  if (code !== 0) failed.push(name);
  process.stdout.write(Buffer.concat(output));
  console.log(`\n== ${name}: ${code === 0 ? 'passed' : 'FAILED'} in ${Math.round((Date.now() - began) / 1000)} s\n`);
}

console.log(`Running ${stages.join(', ')}, ${Math.min(atOnce, stages.length)} at a time; then the journeys.`);
await Promise.all(
  Array.from({ length: atOnce }, async () => {
    for (let stage; (stage = stages.shift());) await run(stage, `npm run -s ${stage}`, atOnce > 1);
  }),
);
process.env['SHAPES'] = 'texts,records nulls';
// A machine that serves others, too, may be late once. The report ends with the names of such journeys, as "flaky".
if (!failed.length) await run('journeys', 'playwright test --retries=2', false);

if (failed.length) {
  console.error(`Failed: ${failed.join(', ')}`);
  process.exitCode = 1;
}
