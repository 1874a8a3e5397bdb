import { oneAtATime } from '../../shell/core/one-at-a-time';
import { type Page, PagedList } from '../../shell/core/paged-list';
import { isFinished } from '../order-rules';
import type { OrderPage, OrderRow } from '../order.model';
import type { OrderService } from '../order.service';
import { bindNextUrl, listQuery, type OrdersQuestion } from './list-query';

/** One of a tab's two lists. The server has no list of finished orders: they are picked from its pages of all. */
export class OrderSection {
  readonly heading = this.kind === 'inProgress' ? 'Pedidos em andamento' : 'Pedidos finalizados';
  readonly list = new PagedList<OrdersQuestion, OrderRow>(
    (question, page) => this.read(question, page),
    ({ id }) => id,
  );
  readonly adding = oneAtATime();

  /** By page: the address that the page before it named. */
  private readonly addresses: string[] = [];

  constructor(
    readonly kind: 'inProgress' | 'finished',
    private readonly orderService: OrderService,
  ) {}

  isEmpty(): boolean {
    return this.list.items().length === 0 && !this.list.hasMore();
  }

  private async read(question: OrdersQuestion, page: number): Promise<Page<OrderRow>> {
    // Each order that was delivered since the last page was read has let another one move up from this page onto that.
    const mayHaveMoved = this.kind === 'inProgress' && page > 0;
    const [{ results, next }, before] = await Promise.all([
      this.ask(question, page),
      mayHaveMoved ? this.ask(question, page - 1) : undefined,
    ]);
    const nextAddress = bindNextUrl(next);
    this.addresses[page + 1] = nextAddress;
    const items = [...(before?.results ?? []), ...results];
    return { items: this.kind === 'finished' ? items.filter(isFinished) : items, last: !nextAddress };
  }

  private ask(question: OrdersQuestion, page: number): Promise<OrderPage> {
    if (page === 0) {
      const asked = this.kind === 'finished' ? 'all' : 'inProgress';
      return this.orderService.get(listQuery(question, asked));
    }
    return question.tab === 'sales'
      ? this.orderService.getMoreSales(this.addresses[page])
      : this.orderService.getMorePedidos(this.addresses[page]);
  }
}
