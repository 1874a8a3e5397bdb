import { Capacitor, type HttpOptions, type HttpResponse } from '@capacitor/core';
import { HttpTransportService, noConnection, type TransportRequest } from './http-transport.service';

interface Written {
  text: string;
  status?: number;
  type?: string;
  /** Sent in pieces, so without a length. */
  chunked?: boolean;
}

/** What each phone's client makes of a body that the server calls JSON. */
const parsers = {
  android(text: string): unknown {
    if (/^".*"$/.test(text)) return text.slice(1, -1);
    if (/^-?\d+$/.test(text) && Math.abs(Number(text)) >= 2 ** 31) {
      throw Object.assign(new Error(`For input string: "${text}"`), { code: 'NumberFormatException' });
    }
    return parsedOr(text, text);
  },
  ios: (text: string) => parsedOr(text, 'The data couldn’t be read because it isn’t in the correct format.'),
};

function parsedOr(text: string, otherwise: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return otherwise;
  }
}

afterEach(() => vi.restoreAllMocks());

describe.each(['android', 'ios'] as const)('on %s', (platform) => {
  /** Without an answer the line is down. */
  function phone(answer?: Written) {
    vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
    vi.spyOn(Capacitor, 'getPlatform').mockReturnValue(platform);
    const bodies: unknown[] = [];
    class PhoneTransport extends HttpTransportService {
      protected override readonly client = {
        async request({ url, headers, data }: HttpOptions): Promise<HttpResponse> {
          if (!answer) throw Object.assign(new Error('Unable to resolve host "1"'), { code: 'UnknownHost' });
          bodies.push(headers?.['Content-Type'] ? data : undefined);
          const { text, status = 200, type = 'application/json', chunked } = answer;
          const told = { 'Content-Type': type, ...(chunked ? {} : { 'Content-Length': `${text.length}` }) };
          const named = (name: string) => (platform === 'ios' ? name.toLowerCase() : name);
          return {
            url,
            status,
            headers: Object.fromEntries(Object.entries(told).map(([name, value]) => [named(name), value])),
            data: type === 'application/json' ? parsers[platform](text) : text,
          };
        },
      };
    }
    const send = (request?: Partial<TransportRequest>) =>
      new PhoneTransport().send({
        method: 'POST',
        url: 'https://shop.example/orders',
        serializer: 'json',
        headers: {},
        timeout: 60,
        ...request,
      });
    return { send, bodies };
  }

  it.each<Written>([
    { text: '{"id":7,"note":null}' },
    { text: '3000000000' },
    { text: 'null' },
    { text: 'false' },
    { text: '' },
    { text: '', chunked: true },
    { text: '"12345"' },
    { text: '"diga \\"oi\\""' },
    { text: '2.14.0', type: 'text/plain' },
  ])('the answer %j arrives as it was written', async (answer) => {
    expect(await phone(answer).send()).toMatchObject({ status: 200, data: answer.text });
  });

  it('tells a refusal from a lost connection', async () => {
    await expect(phone({ status: 401, text: '' }).send()).rejects.toMatchObject({ status: 401, error: '' });
    await expect(phone().send()).rejects.toMatchObject({ status: noConnection });
  });

  it.each<Record<string, string>>([{}, { 'content-type': 'application/json' }])(
    'a body leaves with the headers %j',
    async (headers) => {
      const { send, bodies } = phone({ text: '{}' });
      await send({ body: { id: 7 }, headers });
      expect(bodies).toEqual(['{"id":7}']);
    },
  );
});
