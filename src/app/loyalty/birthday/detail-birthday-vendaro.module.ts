import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';

const routes: Routes = [
  {
    path: '',
    loadComponent: () =>
      import('./detail/detail-birthday-vendaro.page').then((m) => m.DetailBirthdayVendaroPage),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class DetailBirthdayVendaroModule {}
