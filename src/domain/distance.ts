import { type Coordinates } from './coordinates';

const equatorRadius = 6_378_137;
const flattening = 1 / 298.257223563;

/** In metres over the Earth's ellipsoid (Lambert's formula): 10 m off over thousands of kilometres. */
export function getDistance(from: Coordinates, to: Coordinates): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180;
  const reducedLatitude = ({ latitude }: Coordinates) => Math.atan((1 - flattening) * Math.tan(radians(latitude)));
  const [start, end] = [reducedLatitude(from), reducedLatitude(to)];
  const [mean, half] = [(start + end) / 2, (end - start) / 2];

  const haversine =
    Math.sin(half) ** 2 + Math.cos(start) * Math.cos(end) * Math.sin(radians(to.longitude - from.longitude) / 2) ** 2;
  const angle = 2 * Math.asin(Math.min(1, Math.sqrt(haversine)));
  // At the same place, and on the opposite side of the Earth, the correction has no value.
  if (haversine === 0 || haversine >= 1) return equatorRadius * angle;

  const x = (angle - Math.sin(angle)) * ((Math.sin(mean) * Math.cos(half)) / Math.cos(angle / 2)) ** 2;
  const y = (angle + Math.sin(angle)) * ((Math.cos(mean) * Math.sin(half)) / Math.sin(angle / 2)) ** 2;
  return equatorRadius * (angle - (flattening / 2) * (x + y));
}
