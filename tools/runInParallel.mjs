import { spawn } from 'node:child_process';
import { once } from 'node:events';

async function runCommand(name, command) {
  const startTime = performance.now();
  const child = spawn(command, { shell: true, stdio: ['ignore', 'pipe', 'pipe'] });
  const output = [];
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (bytes) => output.push(bytes));
  const [code] = await once(child, 'close');
  const hasPassed = code === 0;
  console.log(`\n── ${name}${hasPassed ? '' : ': failed'}\n${Buffer.concat(output).toString()}`);
  return { name, hasPassed, seconds: (performance.now() - startTime) / 1000 };
}

/** Runs named commands in parallel. Prints the output of each when it ends, and sets exit code 1 if one fails. */
export async function runInParallel(commands) {
  const results = await Promise.all(Object.entries(commands).map(([name, command]) => runCommand(name, command)));
  process.exitCode = results.every(({ hasPassed }) => hasPassed) ? 0 : 1;
  return results;
}
