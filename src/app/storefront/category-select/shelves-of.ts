import type { Category, Department, DepartmentSection } from '../../products/category.model';
import type { CampaignItemPage } from '../../products/loyalty-offer.model';

export const loyaltyName = 'Cliente Vendaro';
const petCategory = 'e3f7787e-68de-46c2-8d58-13e4199b07f7';

/** A department on the front. In some stores each section stands there as one. */
export type Shelf = Department | (DepartmentSection & { logo?: string | null });

export interface ShelfSources {
  tree: Category;
  /** The customer's loyalty offers in the store. */
  loyalty?: CampaignItemPage;
  buyAgain?: Department;
  marketCategory?: string | null;
  /** The user is a company. Companies get no money back, and don't see the department "cashback". */
  typeUserIsPJ?: boolean | null;
}

/** A store's departments as they are shown, with the customer's loyalty offers and former purchases among them. */
export function shelvesOf({ tree, loyalty, buyAgain, marketCategory, typeUserIsPJ }: ShelfSources): Shelf[] {
  const shelves: Shelf[] = tree.use_section_as_department
    ? tree.departaments.flatMap(({ sections }) => sections)
    : [...tree.departaments];
  if (loyalty?.data.length) shelves.splice(1, 0, loyaltyDepartment(loyalty, marketCategory));
  if (buyAgain && !shelves.some(({ id }) => id === buyAgain.id)) {
    const loyaltyPlace = shelves.findIndex(({ name }) => name === loyaltyName);
    shelves.splice(loyaltyPlace < 0 ? 1 : loyaltyPlace + 1, 0, buyAgain);
  }
  return typeUserIsPJ ? shelves.filter(({ id }) => id !== 'cashback') : shelves;
}

function loyaltyDepartment({ departament }: CampaignItemPage, marketCategory?: string | null): Department {
  const picture = departament?.image ?? '';
  const look =
    marketCategory === petCategory
      ? { name: 'Club Galpori Pet', logo: './assets/imgs/icons/clubGalporiIcon.png' }
      : { name: loyaltyName, logo: picture || './assets/imgs/icons/image-padrao.png' };
  return { id: 'vendaro', ...look, banner: null, count: null, sections: [] };
}
