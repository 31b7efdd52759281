/*
 * Defines the table of users and the people it starts with. `people` states only what sets each
 * person apart; the table's `sample` puts defaults beneath that, whatever the scenario. `User`
 * tightens the domain's type, so that code reading a row can count on the listed fields being
 * there.
 */
import { table } from '#store';
import { type UserRole } from '@/domain/roles';
import { type User as DomainUser } from '@/domain/user';

import { organizationID, otherOrganizationID } from './organizations';
import { daysBefore } from './sampling';

/**
 * Fields that each row must have, even if only as "". A name added here needs a default in
 * `sample` below, or a place among the picked fields of `Person`.
 */
type Known = 'email' | 'username' | 'authType' | 'phoneNumber' | 'language' | 'enableTips' | 'downloadModes';

export type User = DomainUser &
  Required<Pick<DomainUser, Known | 'createdAt' | 'updatedAt'>> & {
    role: UserRole;
    /** The key of the uploaded file, or "". */
    photo: string;
    /** A registered person has no password yet and can't sign in before activating the account. */
    status: 'registered' | 'active' | 'disabled';
  };

/**
 * The picked fields have no default below, so each person has to state them, if need be as "", as
 * Yonas does with the email.
 */
type Person = Pick<User, 'userID' | 'displayName' | 'role' | 'email'> & Partial<User>;

/** The first four are the accounts that the README names. */
export const people: Person[] = [
  { userID: 'ayu', displayName: 'Ayu Lestari', role: 'auditor', email: 'auditor@demo.test' },
  { userID: 'bram', displayName: 'Bram Wijaya', role: 'supervisor', email: 'leader@demo.test' },
  { userID: 'citra', displayName: 'Citra Halim', role: 'auditor', email: 'member@demo.test' },
  { userID: 'dewi', displayName: 'Dewi Santoso', role: 'admin', email: 'admin@demo.test' },
  { userID: 'eko', displayName: 'Eko Prabowo', role: 'account_holder', email: 'eko@demo.test' },
  { userID: 'farah', displayName: 'Farah Nasution', role: 'superadmin', email: 'farah@demo.test' },
  { userID: 'gede', displayName: 'Gede Artawan', role: 'supervisor', email: 'gede@demo.test' },
  { userID: 'helena', displayName: 'Helena Marques', role: 'supervisor', email: 'helena@demo.test', language: 'pt' },
  { userID: 'jisoo', displayName: 'Ji-soo Han', role: 'auditor', email: 'jisoo@demo.test', language: 'ko' },
  { userID: 'kanya', displayName: 'Kanya Srisuk', role: 'auditor', email: 'kanya@demo.test', language: 'th' },
  { userID: 'sokha', displayName: 'Sokha Chann', role: 'auditor', email: 'sokha@demo.test', language: 'km' },
  { userID: 'rui', displayName: 'Rui Carvalho', role: 'auditor', email: 'rui@demo.test', language: 'pt' },
  {
    userID: 'yonas',
    displayName: 'Yonas Wenda',
    role: 'auditor',
    email: '',
    username: 'yonas.wenda',
    authType: 'username',
    language: 'id',
  },
  { userID: 'maya', displayName: 'Maya Putri', role: 'auditor', email: 'maya@demo.test', status: 'disabled' },
  { userID: 'nadia', displayName: 'Nadia Rahma', role: 'auditor', email: 'nadia@demo.test', status: 'registered' },
  { userID: 'tomas', displayName: 'Tomás Silva', role: 'supervisor', email: 'tomas@demo.test', status: 'registered' },
  {
    userID: 'nils',
    displayName: 'Nils Berger',
    role: 'admin',
    email: 'nils@harbour.test',
    organizationID: otherOrganizationID,
  },
];

/**
 * A person's place in the list decides the phone number and `createdAt`: the first gets 100 and
 * 400 days ago, the seventeenth 116 and 80 days ago. Somebody inserted in the middle shifts both
 * for those who follow, so new people are best added at the end. From the twentieth on,
 * `createdAt` would be later than `updatedAt`, and from the twenty-second on it would lie in the
 * future, which the test of the sample data rejects.
 */
export const users = table<User>({
  // Must be unique and free of "_", which the test of the sample data demands of ids.
  id: (user) => user.userID,
  sample: ({ now }) =>
    people.map((person, index) => ({
      organizationID,
      username: '',
      authType: 'email',
      phoneNumber: `+62 21 5550 ${String(100 + index)}`,
      photo: '',
      status: 'active',
      language: 'en',
      enableTips: true,
      downloadModes: 'manual',
      createdAt: daysBefore(now, 400 - index * 20),
      updatedAt: daysBefore(now, 30),
      ...person,
    })),
});
