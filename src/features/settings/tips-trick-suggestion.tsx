/*
 * Draws the row that switches the tips on and off, with its state and its change both coming from
 * the profile mutations.
 */
import Sparkles from 'lucide-react-native/icons/sparkles';

import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';

import { useTipsTrick } from './profile-mutations';
import { ControlRow, SettingSwitch } from './setting-row';

export function TipsTrickSuggestion() {
  const label = useI18nContext().LL.settings.screen.getTipsSuggestion();
  // This wraps an action and returns a function, so the handler below has to call the result at
  // once.
  const { runWithConnectivityCheck } = useConnectivity();
  const { isEnabled, enable } = useTipsTrick();
  return (
    <ControlRow icon={<Sparkles />} label={label}>
      <SettingSwitch
        label={label}
        isOn={isEnabled}
        onChange={(isOn) => runWithConnectivityCheck(() => enable(isOn))()}
      />
    </ControlRow>
  );
}
