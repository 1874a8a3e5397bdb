import { readdirSync, readFileSync } from 'node:fs';
import {
  createEnvironmentInjector,
  EnvironmentInjector,
  importProvidersFrom,
  type Type,
} from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ROUTES, type Routes } from '@angular/router';
import { cards, information, list } from '../profile/landing/menu-entries';
import { rootRoutes } from './root.routes';

/** An address as the code holds it, with "*" for a value. Where it is only the beginning, more is added to it. */
interface Written {
  file: string;
  address: string;
  isBeginning?: boolean;
}

/** Files whose texts look like the app's addresses, but are paths on a server or in a map app. */
const others = /^(shell\/core\/http|account\/user)\.service|\/(open-map|list-map-apps)\.modal/;

/** Texts that begin with "/": what stands before one, its quotation mark, its path, and a "+" that adds more to it. */
const addresses =
  /(?<!(?:startsWith|includes)\()(const \w+ = |\[\s*)?(['"`])(\/[\w*/-]*)(?:[?;][^'"`]*)?\2(\s*\+)?/g;

function writtenIn(file: string): Written[] {
  const source = readFileSync(`${process.cwd()}/src/app/${file}`, 'utf8').replace(/\$\{[^{}]*\}/g, '*');
  return [...source.matchAll(addresses)].map(([, before, , address, plus]) => ({
    file,
    address: plus ? address.replace(/\/$/, '') : address,
    isBeginning: !!(before || plus),
  }));
}

function allWritten(): Written[] {
  const files = readdirSync(`${process.cwd()}/src/app`, { recursive: true, encoding: 'utf8' });
  const menu = [...cards, ...list, ...information].map(({ url = '/' }) => ({ file: 'menu', address: url }));
  return files
    .filter((file) => /(?<!\.spec)\.(ts|html)$/.test(file) && !others.test(file))
    .flatMap(writtenIn)
    .concat(menu);
}

/** Every address that a table of routes takes: "/tabs/market/market-detail/:id". */
async function takenBy(routes: Routes, above = ''): Promise<string[]> {
  const taken = routes.map(async ({ path, children, loadChildren }) => {
    const address = path ? `${above}/${path}` : above;
    const below = children ?? (loadChildren && tableOf((await loadChildren()) as Type<unknown>));
    return below?.length ? takenBy(below, address) : [address || '/'];
  });
  return (await Promise.all(taken)).flat();
}

function tableOf(module: Type<unknown>): Routes {
  const providers = [importProvidersFrom(module)];
  return createEnvironmentInjector(providers, TestBed.inject(EnvironmentInjector)).get(ROUTES).flat();
}

function takes(route: string, { address, isBeginning }: Written): boolean {
  const own = route.split('/');
  const asked = address.split('/');
  const fits = isBeginning ? asked.length <= own.length : asked.length === own.length;
  return fits && asked.every((part, at) => part === own[at] || part.includes('*'));
}

it('takes every address to which the code leads', async () => {
  const routes = await takenBy(rootRoutes);
  const written = allWritten();
  expect(written.length).toBeGreaterThan(100);
  expect(written.filter((one) => !routes.some((route) => takes(route, one)))).toEqual([]);
});
