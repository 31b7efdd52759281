import { type ActiveScheduleDetails, type SiteScheduleDetail } from '@/domain/schedule';

/** One day of the active period. */
export interface ActivePeriodSection {
  index: number;
  /** The `date` of the day; its open flag has the same name. */
  title: string;
  totalCompleted: number;
  data: SiteScheduleDetail[];
  /** Opens or closes the section. */
  onPress: (isOpen: boolean) => void;
}

/** `schedules` holds the rows of all days, in their order. */
export function generateSection(
  { details }: ActiveScheduleDetails,
  setOpen: (day: string, isOpen: boolean) => void,
): { sections: ActivePeriodSection[]; schedules: SiteScheduleDetail[] } {
  const sections = details.map(({ date, schedules: { allSchedules = [] } }, index) => ({
    index,
    title: date,
    totalCompleted: allSchedules.filter(({ status }) => status === 'completed').length,
    data: allSchedules,
    onPress: (isOpen: boolean) => setOpen(date, isOpen),
  }));
  return { sections, schedules: sections.flatMap(({ data }) => data) };
}
