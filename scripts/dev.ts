import { startServers } from '../servers/start-servers.ts';
import { freePort } from './free-port.ts';
import { howToSignIn } from './people.ts';
import { run } from './run.ts';

const port = await freePort(4200);
const { origin } = await startServers({ port: 0 });
console.log(`Vendaro: open http://127.0.0.1:${port} and ${howToSignIn}.`);
const options = `--host 127.0.0.1 --port ${port} --proxy-config scripts/proxy.mjs`;
if (!(await run(`ng serve ${options}`, { SERVERS: origin }))) process.exitCode = 1;
process.exit();
