/*
 * Checks the chips for a department, a section and the whole store. Each chip is written as its
 * name and the level it selects, so one string covers order, names and selection together.
 */
import type { Department } from '../../products/category.model';
import { chipsOf } from './chips-of';

/**
 * Category ids are positions within their section, so they repeat between sections; the test
 * compares names.
 */
const section = (name: string, ...categories: string[]) => ({
  id: name,
  name,
  categories: categories.map((name, id) => ({ id, name, count: 1 })),
});
const sections = [section('Mercearia', 'Feijão', 'Arroz'), section('Bebidas', 'Água')];
const none = { selectedDepartment: null, selectedSection: null, selectedCategory: null };

it.each([
  {
    of: 'a department',
    root: { selectedDepartment: { sections } as Department },
    chips:
      'Todos Department, Arroz Category, Bebidas Section, Feijão Category, Mercearia Section, Água Category',
  },
  {
    of: 'a section',
    root: { selectedSection: sections[0] },
    chips: 'Todos Section, Arroz Category, Feijão Category',
  },
  { of: 'the whole store', root: {}, chips: '' },
])('the chips of $of, each with the one level that it selects', ({ root, chips }) => {
  // A chip that selected two levels would show both keys here, joined by a comma, and fail the
  // comparison.
  const told = chipsOf({ ...none, ...root }).map(
    ({ name, selection }) => `${name} ${Object.keys(selection).join().replace('selected', '')}`,
  );
  expect(told.join(', ')).toBe(chips);
});
