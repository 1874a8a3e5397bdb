import { Component, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, ResolveEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { codeLoaded } from './code-loaded';

@Component({ template: '' })
class Page {}

it('a navigation is decided only once the code of its page is there', async () => {
  const { promise: code, resolve: arrive } = Promise.withResolvers<Type<Page>>();
  TestBed.configureTestingModule({
    providers: [provideRouter([{ path: 'page', canActivate: [codeLoaded], loadComponent: () => code }])],
  });
  const router = TestBed.inject(Router);
  const decided = vi.fn();
  router.events.pipe(filter((event) => event instanceof ResolveEnd)).subscribe(decided);
  const opening = router.navigateByUrl('/page');
  await new Promise((resolve) => setTimeout(resolve));
  expect(decided).not.toHaveBeenCalled();
  arrive(Page);
  expect(await opening).toBe(true);
  expect(decided).toHaveBeenCalledOnce();
});
