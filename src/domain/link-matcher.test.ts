/*
 * Checks which parts of a text become links, and which address each one opens.
 */
import { splitLinks } from './link-matcher';

test.each([
  ['Nothing to open.', []],
  ['https://example.com/a?b=1', ['https://example.com/a?b=1']],
  ['See www.example.com, or shop.example.coffee.', ['http://www.example.com', 'http://shop.example.coffee']],
  ['Ask ann@example.com', ['mailto:ann@example.com']],
  ['The printer is at 192.168.1.20', ['http://192.168.1.20']],
  ['photo.jpg and intranet.invalidtld stay', []],
  ['http://intranet.invalidtld', ['http://intranet.invalidtld']],
  ['javascript:alert(1)', []],
])('%s', (text, addresses) => {
  const pieces = splitLinks(text);
  // Pieces without an address default to an empty list, which `flatMap` drops.
  expect(pieces.flatMap(({ address = [] }) => address)).toEqual(addresses);
  // Joined again, the pieces must give the whole text, with nothing lost or doubled.
  expect(pieces.map((piece) => piece.text).join('')).toBe(text);
});
