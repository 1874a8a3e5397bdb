import { NgModule } from '@angular/core';
import { SelectionDetailPageModule } from './selection-detail.module';

/** The campaigns' routes within the tab of the stores. */
@NgModule({ imports: [SelectionDetailPageModule] })
export class CampaignsModule {}
