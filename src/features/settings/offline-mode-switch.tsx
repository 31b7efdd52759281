/*
 * Switches offline mode by hand in a settings row. Two shared atoms are involved, one for the mode
 * itself and one for its having been set by hand, and the row explains its state below the label.
 */
import { useAtom, useAtomValue } from 'jotai';
import CloudOff from 'lucide-react-native/icons/cloud-off';

import { useI18nContext } from '@/i18n/i18n-context';
import { enableOfflineModeAtom, isOfflineModeManuallyEnabledAtom } from '@/services/connectivity/connectivity-state';
import { useHasInternetConnection } from '@/services/connectivity/use-connectivity';
import { authState } from '@/services/session/auth-state';
import { Spinner } from '@/ui';

import { ControlRow, SettingSwitch } from './setting-row';

/** Offline mode that is switched on here stays when the network comes back. */
export function OfflineModeSwitch() {
  const texts = useI18nContext().LL.settings.screen;
  const [isOffline, setIsOffline] = useAtom(enableOfflineModeAtom);
  const [isManual, setIsManual] = useAtom(isOfflineModeManuallyEnabledAtom);
  const hasInternet = useHasInternetConnection();
  const isInitializing = useAtomValue(authState.status) === 'initializing';

  // Not shown while the session is initializing; a text about that takes its place, and a spinner
  // that of the switch.
  const reason = hasInternet ? texts.offlineModeSubLabelOnline() : texts.offlineModeSubLabelOffline();
  // Sets both atoms together. As the switch shows on if either is set, clearing just one could
  // leave it on after being switched off.
  const change = (isOn: boolean) => {
    setIsOffline(isOn);
    setIsManual(isOn);
  };
  return (
    <ControlRow
      icon={<CloudOff />}
      label={texts.offlineMode()}
      subLabel={isInitializing ? texts.offlineModeSubLabelAuthenticating() : reason}
    >
      {isInitializing ? (
        <Spinner color="$primary" />
      ) : (
        <SettingSwitch
          label={texts.offlineMode()}
          isOn={isManual || isOffline}
          disabled={!hasInternet}
          onChange={change}
        />
      )}
    </ControlRow>
  );
}
