import { spawn } from 'node:child_process';

/** Runs a program of the project's own packages. Answers whether it ended well. */
export function run(command: string, env: Record<string, string> = {}): Promise<boolean> {
  const child = spawn(command, { shell: true, stdio: 'inherit', env: { ...process.env, ...env } });
  return new Promise((resolve) => child.on('close', (code) => resolve(code === 0)));
}
