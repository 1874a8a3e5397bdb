import { startServers } from '../servers/start-servers.ts';
import { appFolder, buildAppIfChanged } from './build-app.ts';
import { freePort } from './free-port.ts';
import { howToSignIn } from './people.ts';

if (!(await buildAppIfChanged())) process.exit(1);
const { origin } = await startServers({ port: await freePort(4200), app: appFolder });
console.log(`Vendaro: open ${origin} and ${howToSignIn}.`);
