import type { Routes } from '@angular/router';
import { coming } from '../widgets/coming';
import { TabsPageModule } from './tabs/tabs.module';

/** An address that none of these takes leaves the current screen in place. */
export const rootRoutes: Routes = [
  { path: 'home', ...coming('Boas-vindas') },
  { path: 'force-update', ...coming('Atualização') },
  { path: '', loadChildren: () => TabsPageModule },
  { path: 'location/permission', ...coming('Localização') },
  { path: 'selection-detail', ...coming('Seleção') },
  { path: 'cashback', ...coming('Cashback') },
  { path: 'menu', loadComponent: () => import('../../markets/menu/menu.page').then((m) => m.MenuPage) },
  { path: 'prize-draw', ...coming('Sorteio') },
  { path: 'auth', loadChildren: () => import('../../account/auth.module').then((m) => m.AuthPageModule) },
  { path: 'confirm-address', ...coming('Confirmar endereço') },
  { path: 'borcelo-go', ...coming('Lojas') },
  { path: 'opa', ...coming('Listas de desconto') },
  { path: 'ixi', ...coming('Listas de desconto') },
  { path: 'queisso', ...coming('Listas de desconto') },
  { path: 'teste', ...coming('Listas de desconto') },
  { path: 'cliente-vendaro', ...coming('Descontos') },
  { path: 'cliente-vendaro/productlist-crm', ...coming('Descontos') },
  { path: 'birthday-vendaro', ...coming('Aniversário Vendaro') },
];
