/*
 * Holds the departments of the sample organisation as a table. The entries are written short, with
 * an id, a name, a description and the people, and the rest of each record is derived when the
 * sample is made. Other sample data refer to departments by these ids, for instance the
 * assignedDepartments of an issue, so a renamed id has to be changed there too.
 */
import { table } from '#store';

import { organizationID } from './organizations';

export interface Department {
  departmentID: string;
  organizationID: string;
  name: string;
  description: string;
  email: string;
  status: 'active' | 'disabled';
  leaderID: string;
  /** Ids of the people who work in it, its leader included. */
  users: string[];
}

type Sample = Pick<Department, 'departmentID' | 'name' | 'description' | 'users'>;

/** The first person of each is its leader. */
const samples: Sample[] = [
  {
    departmentID: 'operations',
    name: 'Operations',
    description: 'Opening, closing and the daily run of every site',
    users: ['bram', 'ayu', 'citra', 'eko'],
  },
  {
    departmentID: 'food-safety',
    name: 'Food Safety',
    description: 'Hygiene, temperatures and shelf life',
    users: ['gede', 'ayu', 'kanya', 'sokha'],
  },
  {
    departmentID: 'coffee-bar',
    name: 'Coffee Bar',
    description: 'Drinks, machines and baristas',
    users: ['helena', 'rui', 'jisoo'],
  },
  {
    departmentID: 'kitchen',
    name: 'Kitchen',
    description: 'Hot food, bakery and preparation',
    users: ['gede', 'citra', 'kanya'],
  },
  {
    departmentID: 'shop-floor',
    name: 'Shop Floor',
    description: 'Shelves, prices and displays',
    users: ['bram', 'yonas', 'sokha', 'maya'],
  },
  {
    departmentID: 'warehouse',
    name: 'Warehouse',
    description: 'Storage, picking and deliveries',
    users: ['bram', 'citra', 'yonas'],
  },
  {
    departmentID: 'maintenance',
    name: 'Maintenance',
    description: 'Buildings, cooling and repairs',
    users: ['dewi', 'farah'],
  },
];

export const departments = table<Department>({
  id: (department) => department.departmentID,
  // The order of users matters here: for warehouse the first is bram, so he becomes leaderID and
  // stays in users as well. An entry without people would get "" as its leader.
  sample: () =>
    samples.map((sample) => ({
      ...sample,
      organizationID,
      email: `${sample.departmentID}@demo.test`,
      status: 'active',
      leaderID: sample.users[0] ?? '',
    })),
});
