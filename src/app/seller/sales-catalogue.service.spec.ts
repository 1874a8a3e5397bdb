import { settings } from '../../settings/settings';
import type { StorageService } from '../device/storage.service';
import type { HttpService } from '../shell/core/http.service';
import { SalesCatalogueService } from './sales-catalogue.service';

function serviceFor(user: object | null = null) {
  const http = { get: vi.fn().mockResolvedValue({}) };
  const service = new SalesCatalogueService(
    http as Partial<HttpService> as HttpService,
    { get: vi.fn().mockResolvedValue(user) } as Partial<StorageService> as StorageService,
  );
  const asked = () => (http.get.mock.lastCall?.[0] as string).replace(settings.apiUrl, '');
  return { service, asked };
}

it("shows a seller what his wallets and the customer's centres allow", async () => {
  const wallets = [{ external_id: '12' }, { external_id: '15' }];
  const seller = serviceFor({ external_sale_profile: { product_wallets: wallets } });
  await seller.service.getBrands({ distributions_center: [301] }, 'MA', 2);
  const limits = 'product_wallets[]=12&product_wallets[]=15&market_ids[]=301';
  expect(seller.asked()).toBe(`/api/products/brands/?${limits}&price_table=MA&page=2`);

  const other = serviceFor();
  await other.service.getSuppliers(null, 'PI', 7, 1);
  expect(other.asked()).toBe('/api/products/suppliers/7/?&price_table=PI');
});
