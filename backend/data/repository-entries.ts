import { table } from '#store';
import { Kind } from '@/domain/file-repository';

import { organizationID } from './organizations';
import { daysBefore, type Sampling } from './sampling';

/** When people did something, as ISO 8601 texts by their ids. */
type TimesByPerson = Readonly<Record<string, string>>;

/** A file or a folder of the file repository. */
export interface RepositoryEntry {
  entityID: string;
  organizationID: string;
  /** A person's id. */
  owner: string;
  name: string;
  kind: Kind;
  /** Empty for a folder. */
  mimeType: string;
  /** Bytes; 0 for a folder. */
  size: number;
  /** The key of its content in `backend.files`. A sample's is made when somebody asks for it. */
  key: string;
  /** The folder that it lies in; "" at the top. */
  parentID: string;
  sharedWith: TimesByPerson;
  starredBy: readonly string[];
  openedBy: TimesByPerson;
  changedBy: TimesByPerson;
  createdAt: string;
  updatedAt: string;
  /** When the entry itself was put into the trash; "" otherwise, also if a folder above it was. */
  trashedAt: string;
}

interface Sample {
  name: string;
  /** Days since the last change. */
  age: number;
  /** In kB. */
  size?: number;
  sharedWith?: string[];
  starredBy?: string[];
  /** By its owner, that many days ago. */
  opened?: number;
  trashed?: number;
  /** What a folder holds. */
  content?: Sample[];
}

const files: Record<string, Sample[]> = {
  ayu: [
    {
      name: 'Shop opening',
      age: 1,
      content: [
        {
          name: '2026',
          age: 1,
          content: [
            {
              name: 'March',
              age: 1,
              content: [
                { name: 'Shelf plan.pdf', age: 1, size: 840, opened: 0 },
                { name: 'Front window.jpg', age: 1, size: 2300 },
              ],
            },
          ],
        },
        { name: 'Budget.xlsx', age: 6, size: 64 },
      ],
    },
    {
      name: 'Shift plans',
      age: 6,
      sharedWith: ['bram'],
      content: [{ name: 'Week 10.csv', age: 6, size: 3 }],
    },
    { name: 'Store handbook.pdf', age: 0, size: 5200, sharedWith: ['bram', 'citra'], starredBy: ['ayu'], opened: 0 },
    { name: 'Tour of the new shop.webm', age: 1, size: 900, opened: 1 },
    { name: 'Coffee of the month.pptx', age: 6, size: 1800, opened: 6 },
    { name: '매장 위생 점검표 (서울 강남점).docx', age: 7, size: 48, opened: 7, sharedWith: ['jisoo'] },
    { name: 'Notes.txt', age: 7, size: 2 },
    { name: 'Price tags printer 4.2.apk', age: 7, size: 12_000 },
    { name: 'Minutes of the meeting about the night deliveries in Cakung and Jayapura.docx', age: 7, size: 31 },
    { name: 'Old menu.pdf', age: 40, size: 700, trashed: 6 },
  ],
  bram: [
    {
      name: 'Training for new colleagues',
      age: 1,
      sharedWith: ['ayu', 'citra'],
      content: [
        { name: 'First day.pdf', age: 1, size: 1100 },
        { name: 'Videos', age: 1, content: [{ name: 'How to pull a shot.webm', age: 1, size: 1200 }] },
      ],
    },
    { name: 'Team photo.png', age: 6, size: 1500, sharedWith: ['ayu'] },
    { name: 'Menu ideas', age: 7, content: [{ name: 'Iced teas.pdf', age: 7, size: 90 }] },
    { name: 'Salaries.xlsx', age: 7, size: 80 },
  ],
};

const mimeTypes: Record<string, string> = {
  pdf: 'application/pdf',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  jpg: 'image/jpeg',
  png: 'image/png',
  webm: 'video/webm',
  csv: 'text/csv',
  txt: 'text/plain',
  apk: 'application/vnd.android.package-archive',
};

/** These are for measurements: one folder holds 3 of 10 files, and each fifth one is a video. */
function manyFiles(count: number): Record<string, Sample[]> {
  const plain = (from: number, to: number): Sample[] =>
    Array.from({ length: to - from }, (_, index) => {
      const number = from + index + 1;
      return { name: `Receipt ${number}.${number % 5 ? 'pdf' : 'webm'}`, age: (number - 1) / 100, size: 90 };
    });
  return { ayu: [{ name: 'Receipts', age: 0, content: plain(0, count * 0.3) }, ...plain(count * 0.3, count)] };
}

function sampleEntries({ now, scenario }: Sampling): RepositoryEntry[] {
  const entries: RepositoryEntry[] = [];
  const add = (owner: string, parentID: string, sample: Sample) => {
    const { name, content, age, size = 0, sharedWith = [], starredBy = [], opened, trashed } = sample;
    const entityID = `sample-file-${entries.length + 1}`;
    const updatedAt = daysBefore(now, age);
    entries.push({
      entityID,
      organizationID,
      owner,
      name,
      parentID,
      starredBy,
      updatedAt,
      kind: content ? Kind.FOLDER : Kind.FILE,
      mimeType: content ? '' : mimeTypes[name.split('.').at(-1)!]!,
      size: size * 1000,
      key: content ? '' : entityID,
      sharedWith: Object.fromEntries(sharedWith.map((userID) => [userID, updatedAt])),
      openedBy: opened === undefined ? {} : { [owner]: daysBefore(now, opened) },
      changedBy: { [owner]: updatedAt },
      createdAt: updatedAt,
      trashedAt: trashed === undefined ? '' : daysBefore(now, trashed),
    });
    content?.forEach((one) => add(owner, entityID, one));
  };
  const chosen = scenario === 'files' ? manyFiles(10_000) : scenario === 'few-files' ? manyFiles(100) : files;
  for (const [owner, samples] of Object.entries(chosen)) samples.forEach((sample) => add(owner, '', sample));
  return entries;
}

export const repositoryEntries = table<RepositoryEntry>({
  id: (entry) => entry.entityID,
  sample: sampleEntries,
  inState: ({ entityID, owner, name, size, parentID, trashedAt }) => ({
    entityID,
    owner,
    name,
    size,
    parentID,
    trashedAt,
  }),
});
