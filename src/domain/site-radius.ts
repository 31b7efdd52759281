import { type Coordinates } from './coordinates';
import { getDistance } from './distance';
import { type Organization } from './organization';
import { type Site } from './site';

/** In km. */
export function getDistanceTreshold(precision: string | undefined): number {
  if (precision === 'high') return 10;
  return precision === 'medium' ? 5 : 1;
}

/** Whether an auditor at `position` is near enough to check in at the site. */
export function isUserWithinTheSiteRadius(
  position: Coordinates,
  organization: Pick<Organization, 'geoPrecision' | 'radiusCustom'>,
  site: Pick<Site, 'radius' | 'radiusCustom' | 'coordinates'>,
): boolean {
  const precision = site.radius && site.radius !== 'default' ? site.radius : organization.geoPrecision;
  if (precision === 'none') return true;
  if (!site.coordinates) return false;
  const custom = precision === 'custom' && (site.radiusCustom || organization.radiusCustom);
  return getDistance(position, site.coordinates) < (custom || getDistanceTreshold(precision)) * 1000;
}
