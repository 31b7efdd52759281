/*
 * Checks that an address survives the way into the viewer's query and back, and that anything but
 * a web address comes out as undefined.
 */
import { readReference, referenceHref } from './reference-address';

/**
 * Makes the full round trip. An Href may also be plain text, hence the check before the query is
 * read.
 */
const read = (reference: string) => {
  const href = referenceHref(reference);
  return readReference(typeof href === 'string' ? href : String(href.query!.referenceURL));
};

test.each(['https://example.com/how-to?step=1&part=a%20b==#end', 'http://example.com/café'])(
  '%s opens as it is',
  (address) => {
    expect(read(address)).toBe(address);
  },
);

test('letters of every language reach the page', () => {
  expect(read('https://example.com/ไทย')).toBe(new URL('https://example.com/ไทย').href);
});

test.each(['javascript:alert(1)', 'file:///etc/passwd', 'data:text/html,<script>', 'example.com', ''])(
  '%j is not opened',
  (address) => {
    expect(read(address)).toBeUndefined();
  },
);

test('what was not written by the app is not opened', () => {
  expect(readReference('%%%')).toBeUndefined();
  expect(readReference(undefined)).toBeUndefined();
});
