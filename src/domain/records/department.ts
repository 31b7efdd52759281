/*
 * Builds the records of departments and department groups from loose sources, giving a default to
 * a field that the source leaves out or holds as a false or empty value. The index record is the
 * base of three wider ones, so a field added to it reaches them too, but not the deprecated form,
 * which is declared on its own.
 */
import { asBoolean, or } from './fill-rules';
import { extend, record } from './record';
import { now } from './times';

export class Department extends record({
  departmentID: or(''),
  organizationID: or(''),
  name: or(''),
  description: or(''),
  email: or(''),
  status: or('active'),
}) {}

/** A department's members and settings. */
export class DepartmentIndex extends record({
  ID: or(''),
  departmentID: or(''),
  organizationID: or(''),
  leaderID: or(''),
  defaultIssueOwner: or(''),
  disabled: asBoolean,
  users: or([]),
  sites: or([]),
  questionnaires: or([]),
  escalateTime: or({}),
  updatedAt: or(now),
  updatedBy: or(''),
  createdAt: or(now),
  createdBy: or(''),
  status: or('active'),
  approvers: or([]),
}) {}

export class DepartmentIndexUserInSite extends extend(DepartmentIndex, {
  name: or(''),
}) {}

export class DepartmentIndexWithTopLevel extends extend(DepartmentIndex, {
  topLevels: or([]),
}) {}

interface DepartmentReferences {
  users: unknown[];
  sites: unknown[];
  questionnaires: unknown[];
  department: unknown;
}

/**
 * `populated` is filled as a whole: a source whose object has only `users` keeps just that,
 * without the other lists. The type argument is needed because empty lists and `null` alone would
 * be inferred as holding nothing.
 */
export class PopulatedDepartmentIndex extends extend(DepartmentIndex, {
  populated: or<DepartmentReferences>({ users: [], sites: [], questionnaires: [], department: null }),
}) {}

/** The older form, with members in maps. */
export class DepartmentIndex_DEPRECATED extends record({
  ID: or(''),
  departmentID: or(''),
  lead: or(''),
  organizationID: or(''),
  users: or({}),
  sites: or({}),
  questionnaires: or({}),
}) {}

export class DepartmentGroup extends record({
  ID: or(''),
  organizationID: or(''),
  name: or(''),
  description: or(''),
  departments: or([]),
  status: or('active'),
  updatedAt: or(now),
  updatedBy: or(''),
  createdAt: or(now),
  createdBy: or(''),
}) {}
