import { DefaultUrlSerializer, UrlTree } from '@angular/router';

/** Leaves out parameters without a value: the toolkit keeps them, and the address would say "undefined". */
export class KnownParamsSerializer extends DefaultUrlSerializer {
  override serialize({ root, queryParams, fragment }: UrlTree): string {
    const known = Object.entries(queryParams).filter(([, value]) => value !== undefined && value !== null);
    return super.serialize(new UrlTree(root, Object.fromEntries(known), fragment));
  }
}
