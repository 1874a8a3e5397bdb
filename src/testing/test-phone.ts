import type { Servers } from '../../servers/start-servers';
import { FileService } from '../app/device/file.service';
import { HttpTransportService, type TransportRequest } from '../app/device/http-transport.service';
import type { Handover, PageService } from '../app/device/page.service';
import { PageStoreService } from '../app/device/page-store.service';
import { PlatformService } from '../app/device/platform.service';
import { SplashScreenService } from '../app/device/splash-screen.service';
import { StorageService } from '../app/device/storage.service';
import type { AlertsService } from '../app/shell/core/alerts.service';
import { CampaignHttpService, HttpService } from '../app/shell/core/http.service';
import { PersonalDataService } from '../app/shell/core/personal-data.service';
import type { ToastService } from '../app/shell/core/toast.service';

/** The stores of a fresh phone, for services under test. */
export function testPhone() {
  localStorage.clear();
  return launch();
}

/** The stores of a phone as the next page finds them. */
export function launch(handover: Handover | null = null) {
  const storage = new StorageService(new PlatformService());
  const pageStore = new PageStoreService();
  // What is still under way then must not reach the next test's phone.
  onTestFinished(() => {
    storage.end();
    pageStore.set = () => true;
  });
  const startAnew = vi.fn<PageService['startAnew']>();
  const page = { handover, startAnew } as Partial<PageService> as PageService;
  const needs = [storage, pageStore, new FileService(), page, new SplashScreenService()] as const;
  return { storage, pageStore, personalData: new PersonalDataService(...needs), startAnew };
}

/** A `testPhone` with the real HTTP clients, which reach stand-in servers of this test's own. */
export async function onlinePhone() {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  // Loaded by path: bundled with the tests, the servers would look for their files beside the bundle.
  const serversFile = `${process.cwd()}/servers/start-servers.ts`;
  const { startServers } = (await import(serversFile)) as typeof import('../../servers/start-servers');
  const servers = await startServers({ port: 0 });
  onTestFinished(() => servers.close());

  const phone = testPhone();
  const transport = new LocalTransport(servers);
  const showToast = vi.fn<AlertsService['showToast']>();
  const customToast = vi.fn<ToastService['customToast']>();
  const toast = { customToast, withdraw: () => Promise.resolve() } as Partial<ToastService> as ToastService;
  const alerts = { showToast } as Partial<AlertsService> as AlertsService;
  const needs = [transport, phone.storage, phone.pageStore, phone.personalData, alerts] as const;
  const http = new HttpService(...needs);
  const campaignHttp = new CampaignHttpService(...needs);

  /** Stores somebody of the demo ("marina") as signed in. */
  async function signIn(name: string): Promise<void> {
    const { user, token } = servers.world.person(name);
    await phone.storage.set('user', { ...user, token, userId: user.id });
  }

  return { ...phone, servers, transport, http, campaignHttp, toast, showToast, customToast, signIn };
}

class LocalTransport extends HttpTransportService {
  constructor(private readonly servers: Servers) {
    super();
  }

  override send(request: TransportRequest) {
    return super.send({ ...request, url: request.url.replace(location.origin, this.servers.origin) });
  }
}
