import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react-native';
import { type ReactNode } from 'react';

import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { reportService } from '@/audits/reports/report-service';
import { selectedScheduleAtom } from '@/audits/schedules/selected-schedule';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { I18nProvider } from '@/i18n/i18n-context';
import { loadLocaleAsync } from '@/i18n/locales';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { getLocation as locate } from '@/services/location/get-location';
import { locationAtom } from '@/services/location/location-state';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';
import { storage } from '@/services/stores/storage';

import { useCheckInReportController } from './check-in-report-controller';
import { reportUsecase } from './report-usecase';

jest.mock('@/platform/secure-store');
jest.mock('@/services/location/get-location', () => ({ getLocation: jest.fn() }));
jest.mock('@/services/location/use-location-controller', () => ({ useLocationController: () => ({}) }));

const getLocation = jest.mocked(locate);
const here = { latitude: 1, longitude: 2 };
const row = (scheduleID: string) =>
  ({ scheduleID, siteID: 'shop', scheduledDate: '2026-03-02', scheduleType: 'scheduled' }) as SiteScheduleDetail;
const offlineID = (schedule: SiteScheduleDetail) => reportOfflineUseCase.generateOfflineReportID({ schedule });
const [answered, pressed] = [row('answered'), row('pressed')];

let startCheckInReport: jest.SpyInstance;

function openScreen() {
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queryClient}>
      <I18nProvider>{children}</I18nProvider>
    </QueryClientProvider>
  );
  return renderHook(useCheckInReportController, { wrapper }).result.current;
}

beforeAll(() => loadLocaleAsync('en'));
beforeEach(() => {
  storage.clear();
  lastSignedInUser.set('ana');
  connectivityStateRepository.setEnabledOfflineMode(false);
  rootStateStore.set(selectedScheduleAtom, pressed);
  rootStateStore.set(locationAtom, (state) => ({ ...state, isMocked: false }));
  getLocation.mockReset().mockResolvedValue(here);
  startCheckInReport = jest
    .spyOn(reportUsecase, 'startCheckInReport')
    .mockReset()
    .mockResolvedValue({ firebaseReportID: 'one_report' });
});

describe("the server's id", () => {
  const ensure = (id: string) => openScreen().ensureFirebaseReportID(id);

  test('belongs to the report that is asked for, not to the row that was pressed last', async () => {
    const id = offlineID(answered);
    const value = { questions: [], schedule: answered, coordinates: here };
    await reportService.setCache({ firebaseReportID: id, value });
    expect(await ensure(id)).toBe('one_report');
    expect(startCheckInReport.mock.lastCall![0]).toMatchObject({ schedule: { ...answered, firebaseReportID: id } });
    expect(getLocation).not.toHaveBeenCalled();
  });

  test('comes from the pressed row only when the report is its own', async () => {
    expect(await ensure(offlineID(pressed))).toBe('one_report');
    await expect(ensure(offlineID(answered))).rejects.toThrow('Schedule is not selected or does not exist');
  });

  test('is there already', async () => {
    expect(await ensure('one_report')).toBe('one_report');
    expect(startCheckInReport).not.toHaveBeenCalled();
  });
});

describe('the position of a check-in', () => {
  const checkIn = () => openScreen().checkInReport(pressed);

  test('is the one that was just taken', async () => {
    await checkIn();
    expect(startCheckInReport.mock.lastCall![0].startCheckInReportParams).toMatchObject({ coordinates: here });
  });

  test.each<[string, () => unknown, string]>([
    ['may not be read', () => undefined, 'Failed to get location'],
    ['is not found in a browser', () => Promise.reject({ code: 3 }), 'Failed to get location'],
    [
      'is mocked, though the one before was not',
      () => {
        rootStateStore.set(locationAtom, (state) => ({ ...state, isMocked: true }));
        return here;
      },
      'Your location is being mocked',
    ],
  ])('stops it when it %s', async (_, locate, reason) => {
    getLocation.mockImplementation(async () => locate() as typeof here);
    await expect(checkIn()).rejects.toThrow(reason);
    expect(startCheckInReport).not.toHaveBeenCalled();
  });
});
