import { beforePagesEnter } from './page-entries';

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
