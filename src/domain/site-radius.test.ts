import { getDistance } from './distance';
import { type Organization } from './organization';
import { type Site } from './site';
import { isUserWithinTheSiteRadius } from './site-radius';

const coordinates = { latitude: 0, longitude: 106.8 };
/** On the equator a degree is 111,319.49 m long. */
const metresEast = (metres: number) => ({ ...coordinates, longitude: coordinates.longitude + metres / 111_319.4908 });

test.each<[string, Partial<Site>, Partial<Organization>, number]>([
  ["the organisation's precision", { radius: 'default' }, { geoPrecision: 'medium' }, 5000],
  ['no precision at the site', { radius: '' }, { geoPrecision: 'low' }, 1000],
  ["the site's precision", { radius: 'high' }, { geoPrecision: 'low' }, 10_000],
  ['a distance of the site', { radius: 'custom', radiusCustom: 0.5 }, { radiusCustom: 3 }, 500],
  ["the organisation's distance", { radius: 'custom', radiusCustom: 0 }, { radiusCustom: 3 }, 3000],
  ['no distance anywhere', { radius: 'custom', radiusCustom: 0 }, { radiusCustom: 0 }, 1000],
  ['a word of another time', { radius: 'city' }, {}, 1000],
])('%s', (_, site, organization, limit) => {
  const isInside = (metres: number) =>
    isUserWithinTheSiteRadius(metresEast(metres), organization, { ...site, coordinates });
  expect([isInside(0), isInside(limit - 1), isInside(limit + 0.01)]).toEqual([true, true, false]);
});

test('a site without a position lets only "none" pass', () => {
  const isInside = (radius: string) => isUserWithinTheSiteRadius(coordinates, {}, { radius, coordinates: null });
  expect([isInside('none'), isInside('high')]).toEqual([true, false]);
});

test.each([
  ['Flinders Peak to Buninyong', [-37.95103342, 144.42486789], [-37.65282114, 143.92649554], 54_972.3],
  ['along a meridian, where a sphere would be 29 m off', [0, 0], [0.045, 0], 4975.84],
] as const)('distance: %s', (_, [latitude, longitude], [toLatitude, toLongitude], metres) => {
  const distance = getDistance({ latitude, longitude }, { latitude: toLatitude, longitude: toLongitude });
  expect(Math.abs(distance - metres) / metres).toBeLessThan(0.00001);
});
