import { getWatermark } from './watermark';

test.each([
  [-420, 'UTC+07.'],
  [-330, 'UTC+05:30.'],
  [180, 'UTC-03.'],
])('an offset of %i minutes is written as %s', (minutes, text) => {
  jest.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(minutes);
  expect(getWatermark(new Date(2024, 2, 5, 14, 7, 9), { latitude: -6.2, longitude: null })).toBe(
    `Captured on\n05 Mar 2024, 02:07:09 PM ${text}\nLAT: -6.2, LONG: -`,
  );
});
