import { buildApp } from './build-app.ts';

if (!(await buildApp())) process.exitCode = 1;
