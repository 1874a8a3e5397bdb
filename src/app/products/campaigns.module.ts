import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { coming } from '../shell/widgets/coming';

const routes: Routes = [{ path: ':market-id/selection/:id', ...coming('Seleção') }];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CampaignsModule {}
