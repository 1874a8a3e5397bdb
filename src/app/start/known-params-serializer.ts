import { DefaultUrlSerializer, UrlTree } from '@angular/router';

/** The toolkit opens a path with all that it is given: what isn't known would stand as "undefined" in the address. */
export class KnownParamsSerializer extends DefaultUrlSerializer {
  override serialize({ root, queryParams, fragment }: UrlTree): string {
    const known = Object.entries(queryParams).filter(([, value]) => value !== undefined && value !== null);
    return super.serialize(new UrlTree(root, Object.fromEntries(known), fragment));
  }
}
