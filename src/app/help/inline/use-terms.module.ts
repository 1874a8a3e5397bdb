import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { UseTermsPage } from './use-terms.page';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: UseTermsPage }])] })
export class UseTermsPageModule {}
