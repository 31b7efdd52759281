/** A position in degrees. */
export interface Coordinates {
  latitude: number;
  longitude: number;
}
