import { accounts } from './accounts';
import { departments } from './departments';
import { errorEvents } from './error-events';
import { organizations } from './organizations';
import { sites } from './sites';
import { users } from './users';

/** Everything that the back end keeps. A new subject adds its table here and finds it as `backend.data.<name>`. */
export const tables = { organizations, departments, sites, users, accounts, errorEvents };
