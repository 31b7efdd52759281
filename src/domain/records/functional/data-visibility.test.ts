/*
 * Checks which rule wins, and which scope a role falls back to.
 */
import { getDataVisibility } from './data-visibility';

const view = { permission: ['view'] };

// In the first row the order of the rules decides, not that of the keys; 'edit' alone grants no
// rule.
test.each([
  [
    { 'data-visibility:rules:specific-site-dept': view, 'data-visibility:rules:specific-site': view },
    'admin',
    'specific_site',
  ],
  [{ 'data-visibility:rules:all': { permission: ['edit'] } }, 'auditor', 'specific_dept_site'],
  [{}, 'account_holder', 'all'],
  [{}, 'a role of their own', 'specific_dept_site'],
])('%j as %s: %s', (resources, role, scope) => {
  expect(getDataVisibility(resources, role)).toBe(scope);
});
