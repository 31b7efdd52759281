/*
 * Describes the places where audits are done and supplies twelve of them as sample data. Each
 * sample states what is particular to its place, and the table adds the organisation, the dates
 * and the defaults for the rest. The sample schedules are made from these rows: a site's main
 * department decides which plans apply to it, and its assigned auditor gets the work. The samples
 * cover several countries and time zones, and several settings of the check-in radius.
 */
import { table } from '#store';

import { organizationID } from './organizations';
import { daysBefore } from './sampling';

/**
 * One place, joined to schedules and stock by `siteID`.
 */
export interface Site {
  siteID: string;
  organizationID: string;
  name: string;
  country: string;
  province: string;
  city: string;
  locationName: string;
  address: string;
  /**
   * Decimal degrees; south and west are negative, so Lisbon has a longitude of -9.1375.
   */
  coordinates: { latitude: number; longitude: number };
  /**
   * An IANA name such as "Asia/Makassar". Sites of one country can differ in it: the Indonesian
   * samples use three.
   */
  timezone: string;
  /** How near a check-in must be; "default" leaves it to the organisation. "custom" takes `radiusCustom`, in km. */
  radius: 'default' | 'high' | 'medium' | 'low' | 'custom' | 'none';
  /**
   * Counts with a `radius` of "custom"; the samples leave it at 0 otherwise. Café Renon's 0.3 is
   * 300 metres.
   */
  radiusCustom: number;
  /**
   * The sample plans are matched against this one department, not against `departmentList`.
   * Cakung, with "warehouse", thus gets the warehouse plan and no other, although "operations" is
   * in its list too.
   */
  primaryDepartment: string;
  /**
   * In the samples the primary department is repeated here, as the first one.
   */
  departmentList: string[];
  /**
   * A person's id. It becomes the sole auditor of a sample schedule at this site, unless the plan
   * brings its own `auditors`, as the one for the warehouse does.
   */
  assignedAuditor: string;
  supervisors: string[];
  disabled: boolean;
  createdAt: string;
  updatedAt: string;
}

/**
 * What the `Omit` takes out comes back as optional through `Partial<Site>`, so a sample may set
 * `radius` or leave it to the default. The other fields stay required, because a property that is
 * required on one side of an intersection is required in the whole.
 */
type Sample = Omit<Site, 'organizationID' | 'radius' | 'radiusCustom' | 'disabled' | 'createdAt' | 'updatedAt'> &
  Partial<Site>;

/**
 * Spreading this into a sample copies the reference to `departmentList`, not the list: the cafés
 * share one array, so replace it for a single site rather than change it in place.
 */
const cafe = { primaryDepartment: 'coffee-bar', departmentList: ['coffee-bar', 'kitchen', 'food-safety'] };
const shop = { primaryDepartment: 'shop-floor', departmentList: ['shop-floor', 'food-safety', 'operations'] };

/** An id is part of keys that are split at "_", so it never holds one. */
const samples: Sample[] = [
  {
    siteID: 'jakarta-sudirman',
    name: 'Café Sudirman',
    country: 'Indonesia',
    province: 'DKI Jakarta',
    city: 'Jakarta',
    locationName: 'Sudirman',
    address: 'Jl. Jenderal Sudirman 45, Jakarta Selatan',
    coordinates: { latitude: -6.2146, longitude: 106.8183 },
    timezone: 'Asia/Jakarta',
    ...cafe,
    assignedAuditor: 'ayu',
    supervisors: ['bram'],
  },
  {
    siteID: 'jakarta-kota-tua',
    name: 'Corner Shop Kota Tua',
    country: 'Indonesia',
    province: 'DKI Jakarta',
    city: 'Jakarta',
    locationName: 'Kota Tua',
    address: 'Jl. Pintu Besar Utara 12, Jakarta Barat',
    coordinates: { latitude: -6.1352, longitude: 106.8133 },
    timezone: 'Asia/Jakarta',
    ...shop,
    assignedAuditor: 'ayu',
    supervisors: ['bram'],
  },
  {
    siteID: 'jakarta-cakung',
    name: 'Cakung Distribution Centre',
    country: 'Indonesia',
    province: 'DKI Jakarta',
    city: 'Jakarta',
    locationName: 'Cakung',
    address: 'Jl. Raya Cakung Cilincing 8, Jakarta Timur',
    coordinates: { latitude: -6.1664, longitude: 106.9364 },
    timezone: 'Asia/Jakarta',
    radius: 'medium',
    primaryDepartment: 'warehouse',
    departmentList: ['warehouse', 'maintenance', 'operations'],
    assignedAuditor: 'citra',
    supervisors: ['bram'],
  },
  {
    siteID: 'bandung-braga',
    name: 'Café Braga',
    country: 'Indonesia',
    province: 'Jawa Barat',
    city: 'Bandung',
    locationName: 'Braga',
    address: 'Jl. Braga 61, Bandung',
    coordinates: { latitude: -6.9175, longitude: 107.6094 },
    timezone: 'Asia/Jakarta',
    ...cafe,
    assignedAuditor: 'ayu',
    supervisors: ['bram'],
  },
  {
    siteID: 'surabaya-tunjungan',
    name: 'Corner Shop Tunjungan',
    country: 'Indonesia',
    province: 'Jawa Timur',
    city: 'Surabaya',
    locationName: 'Tunjungan',
    address: 'Jl. Tunjungan 30, Surabaya',
    coordinates: { latitude: -7.2601, longitude: 112.7383 },
    timezone: 'Asia/Jakarta',
    radius: 'none',
    ...shop,
    assignedAuditor: 'citra',
    supervisors: ['bram'],
  },
  {
    siteID: 'denpasar-renon',
    name: 'Café Renon',
    country: 'Indonesia',
    province: 'Bali',
    city: 'Denpasar',
    locationName: 'Renon',
    address: 'Jl. Raya Puputan 27, Denpasar',
    coordinates: { latitude: -8.6725, longitude: 115.233 },
    timezone: 'Asia/Makassar',
    radius: 'custom',
    radiusCustom: 0.3,
    ...cafe,
    assignedAuditor: 'ayu',
    supervisors: ['gede'],
  },
  {
    siteID: 'jayapura-argapura',
    name: 'Corner Shop Argapura',
    country: 'Indonesia',
    province: 'Papua',
    city: 'Jayapura',
    locationName: 'Argapura',
    address: 'Jl. Raya Argapura 5, Jayapura',
    coordinates: { latitude: -2.5533, longitude: 140.7053 },
    timezone: 'Asia/Jayapura',
    radius: 'high',
    ...shop,
    assignedAuditor: 'yonas',
    supervisors: ['gede'],
  },
  {
    siteID: 'bangkok-silom',
    name: 'Café Silom',
    country: 'Thailand',
    province: 'Bangkok',
    city: 'Bangkok',
    locationName: 'Silom',
    address: '191 Silom Road, Bang Rak, Bangkok',
    coordinates: { latitude: 13.7286, longitude: 100.5343 },
    timezone: 'Asia/Bangkok',
    ...cafe,
    assignedAuditor: 'kanya',
    supervisors: ['gede'],
  },
  {
    siteID: 'phnom-penh-riverside',
    name: 'Corner Shop Riverside',
    country: 'Cambodia',
    province: 'Phnom Penh',
    city: 'Phnom Penh',
    locationName: 'Riverside',
    address: '313 Sisowath Quay, Phnom Penh',
    coordinates: { latitude: 11.569, longitude: 104.931 },
    timezone: 'Asia/Phnom_Penh',
    ...shop,
    assignedAuditor: 'sokha',
    supervisors: ['gede'],
  },
  {
    siteID: 'seoul-yeonnam',
    name: 'Café Yeonnam',
    country: 'South Korea',
    province: 'Seoul',
    city: 'Seoul',
    locationName: 'Yeonnam',
    address: '223 Donggyo-ro, Mapo-gu, Seoul',
    coordinates: { latitude: 37.5608, longitude: 126.9249 },
    timezone: 'Asia/Seoul',
    ...cafe,
    assignedAuditor: 'jisoo',
    supervisors: ['helena'],
  },
  {
    siteID: 'lisboa-baixa',
    name: 'Café Baixa',
    country: 'Portugal',
    province: 'Lisboa',
    city: 'Lisboa',
    locationName: 'Baixa',
    address: 'Rua Augusta 118, Lisboa',
    coordinates: { latitude: 38.7107, longitude: -9.1375 },
    timezone: 'Europe/Lisbon',
    ...cafe,
    assignedAuditor: 'rui',
    supervisors: ['helena'],
  },
  {
    siteID: 'sao-paulo-pinheiros',
    name: 'Corner Shop Pinheiros',
    country: 'Brazil',
    province: 'São Paulo',
    city: 'São Paulo',
    locationName: 'Pinheiros',
    address: 'Rua dos Pinheiros 540, São Paulo',
    coordinates: { latitude: -23.5654, longitude: -46.6844 },
    timezone: 'America/Sao_Paulo',
    ...shop,
    assignedAuditor: 'rui',
    supervisors: ['helena'],
  },
];

export const sites = table<Site>({
  // Other data repeat this id: the sample schedules build theirs as questionnaire, "-" and site,
  // and a product's `stock` is looked up by it. A renamed site has to be renamed there too.
  id: (site) => site.siteID,
  // `...sample` comes last so that a sample's own values win over the defaults: Cakung keeps
  // "medium" where Café Sudirman gets "default". The first site was created 380 days ago and each
  // further one 15 days later, which makes 215 days for the twelfth. As `updatedAt` is fixed at 20
  // days ago, a list of more than 25 sites would have some that were changed before they were
  // created.
  sample: ({ now }) =>
    samples.map((sample, index) => ({
      organizationID,
      radius: 'default',
      radiusCustom: 0,
      disabled: false,
      createdAt: daysBefore(now, 380 - index * 15),
      updatedAt: daysBefore(now, 20),
      ...sample,
    })),
});
