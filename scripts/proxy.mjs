// While the app is developed, its own address hands everything for a server on to the stand-in servers.
import { prefixes } from '../servers/prefixes.ts';

export default Object.fromEntries(
  prefixes.map((prefix) => [prefix, { target: process.env['SERVERS'], changeOrigin: false }]),
);
