/*
 * Turns the level being browsed into the chips that narrow it. A department gives its sections and
 * all their categories, a section gives its categories, and the whole store gives none; the first
 * chip leads back to the level itself.
 */
import type { BrowsingSelection, DepartmentSection } from '../../products/category.model';

export interface Chip {
  name: string;
  /** Of one level only. */
  selection: Partial<BrowsingSelection>;
}

/** "Todos", then the sections and categories below a department or section, mixed, by character code. */
export function chipsOf({ selectedDepartment, selectedSection }: BrowsingSelection): Chip[] {
  // A department wins where a section is selected too.
  if (selectedDepartment) {
    const { sections } = selectedDepartment;
    const own = sections.map((section) => ({ name: section.name, selection: { selectedSection: section } }));
    return withAll({ selectedDepartment }, [...own, ...sections.flatMap(categoryChips)]);
  }
  return selectedSection ? withAll({ selectedSection }, categoryChips(selectedSection)) : [];
}

function categoryChips({ categories }: DepartmentSection): Chip[] {
  return categories.map((category) => ({ name: category.name, selection: { selectedCategory: category } }));
}

function withAll(selection: Chip['selection'], chips: Chip[]): Chip[] {
  const byName = (one: Chip, other: Chip) => {
    if (one.name === other.name) return 0;
    return one.name > other.name ? 1 : -1;
  };
  // Sorts in place, which is harmless as both callers pass a new array. By character code "Água"
  // comes after "Mercearia", since "Á" is 193 and "M" is 77.
  return [{ name: 'Todos', selection }, ...chips.sort(byName)];
}
