/** How often the phone asks for news, by the organisation's cooling period. */
export class OrganizationSettingsService {
  /** In minutes, like the cooling period itself. */
  readonly DEFAULT_COOLING_PERIOD = 10;
  readonly ONE_MINUTE_IN_MILLISECONDS = 60_000;

  /** In milliseconds. */
  getScheduleUpdateInterval({
    isAutoCoolingPeriod,
    coolingPeriod,
  }: {
    isAutoCoolingPeriod?: boolean;
    coolingPeriod?: number | string;
  }): number {
    const minutes = Number(coolingPeriod);
    const isUsable = !isAutoCoolingPeriod && minutes >= 5 && minutes <= 1440;
    return (isUsable ? minutes : this.DEFAULT_COOLING_PERIOD) * this.ONE_MINUTE_IN_MILLISECONDS;
  }
}

export const organizationSettingsService = new OrganizationSettingsService();
