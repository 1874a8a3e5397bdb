import { beforePagesEnter, returnsTo } from './page-entries';

it('tells of each page first, and again of the one that a swipe back left on top', () => {
  document.body.innerHTML = `
    <ion-router-outlet>
      <app-tabs><ion-router-outlet><app-front></app-front><app-cart></app-cart></ion-router-outlet></app-tabs>
    </ion-router-outlet>`;
  const told: string[] = [];
  const page = (name: string) => document.querySelector(name)!;
  const fire = (name: string, event: string) => page(name).dispatchEvent(new CustomEvent(event));
  page('app-front').addEventListener('ionViewWillEnter', () => told.push('the page itself'));
  beforePagesEnter(({ localName }) => told.push(localName));
  const enter = (name: string) => {
    fire(name, 'ionViewWillEnter');
    fire(name, 'ionViewDidEnter');
    fire('app-tabs ion-router-outlet', 'ionNavDidChange');
  };

  enter('app-tabs');
  enter('app-front');
  enter('app-cart');
  fire('app-front', 'ionViewWillEnter');
  fire('app-tabs ion-router-outlet', 'ionNavDidChange');

  const front = ['app-front', 'the page itself'];
  expect(told).toEqual([...front, 'app-cart', ...front, 'app-cart']);
});

it('tells a part of a page when the customer comes back to it, from another page or another app', () => {
  document.body.innerHTML = `
    <ion-router-outlet>
      <app-tabs><ion-router-outlet>
        <app-front><app-list></app-list></app-front><app-cart></app-cart>
      </ion-router-outlet></app-tabs>
    </ion-router-outlet>`;
  const page = (name: string) => document.querySelector(name)!;
  const enter = (name: string) => page(name).dispatchEvent(new CustomEvent('ionViewWillEnter'));
  let returns = 0;
  returnsTo(page('app-list')).subscribe(() => returns++);

  for (const name of ['app-cart', 'app-tabs', 'app-front']) enter(name);
  expect(returns).toBe(1);

  document.dispatchEvent(new Event('visibilitychange'));
  expect(returns).toBe(2);
  page('app-front').classList.add('ion-page-hidden');
  document.dispatchEvent(new Event('visibilitychange'));
  expect(returns).toBe(2);
});
