import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { PrivacyPolicePage } from './privacy-police.page';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: PrivacyPolicePage }])] })
export class PrivacyPolicePageModule {}
