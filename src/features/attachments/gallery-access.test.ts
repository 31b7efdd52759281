/*
 * Checks who decides about the gallery: a ban by the organisation comes first, then the question,
 * then the role, and without any word it is allowed.
 */
import { canAccesGallery } from './gallery-access';

/**
 * Builds permissions that grant `create` alone for each given source.
 */
const role = (...sources: string[]) =>
  Object.fromEntries(
    sources.map((source) => [
      `application:photo-source:${source}`,
      { view: false, edit: false, delete: false, create: true },
    ]),
  );

// An `undefined` question has no opinion, unlike `false`, so the role decides.
test.each([
  ['the organisation forbids it, whatever the question says', false, true, role('allow-gallery'), false],
  ['the question forbids it, whatever the role says', true, false, role('allow-gallery'), false],
  ['the question allows it, whatever the role says', true, true, role('live-camera'), true],
  ['the role asks for live photos', true, undefined, role('live-camera'), false],
  ['the role may do both', true, undefined, role('live-camera', 'allow-gallery'), true],
  ['nobody says anything', true, undefined, {}, true],
])('the gallery where %s', (_, organization, question, permissions, isAllowed) => {
  expect(canAccesGallery({ organization, question, permissions })).toBe(isAllowed);
});
