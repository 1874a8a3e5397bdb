import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { PoliciesPage } from './policies.page';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: PoliciesPage }])] })
export class PolicyModule {}
