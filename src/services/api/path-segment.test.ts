import { pathSegment } from './path-segment';

test('a value stays one segment of the path', () => {
  for (const id of ['-Mx_4kZ9q', '0d1c9a52-7c1e-4a53-9c36-7a1f3f0a9b11', '0012', 'v1.2']) {
    expect(pathSegment(id)).toBe(id);
  }
  expect(pathSegment('a b?c#d%2e')).toBe('a%20b%3Fc%23d%252e');
});

test.each(['', '.', '..', 'a/b', '..\\a'])('%j is refused', (value) => {
  expect(() => pathSegment(value)).toThrow();
});
