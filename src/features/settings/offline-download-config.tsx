/*
 * Lets people choose in a settings row between automatic and manual download. The mode and its
 * saving come from `useDownloadMode`; this part only names the modes and puts the connectivity
 * check before a change.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import CloudDownload from 'lucide-react-native/icons/cloud-download';

import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { Button, color, Text } from '@/ui';
import { OptionMenu } from '@/ui/option-menu';

import { useDownloadMode } from './profile-mutations';
import { ControlRow } from './setting-row';

/** Whether new questionnaires come to the phone by themselves. */
export function OfflineDownloadConfig() {
  const texts = useI18nContext().LL.settings.screen.offlineDownloadConfig;
  // Wraps an action and returns a function. The menu passes the chosen value, so the wrapper is
  // built and called in one go there.
  const { runWithConnectivityCheck } = useConnectivity();
  // While a choice is being saved, `mode` is already the new one; if saving fails, the stored one
  // shows again.
  const { mode, choose } = useDownloadMode();
  // The keys must match the modes, as the button looks up its text with `names[mode]`.
  const names = { auto: texts.modes.automatic(), manual: texts.modes.manual() };
  return (
    <ControlRow icon={<CloudDownload />} label={texts.label()} subLabel={texts.subLabel()}>
      <OptionMenu
        title={texts.title()}
        placement="bottom-end"
        options={[
          { value: 'auto', label: names.auto },
          { value: 'manual', label: names.manual },
        ]}
        value={mode}
        onSelect={(chosen) => runWithConnectivityCheck(() => choose(chosen))()}
        trigger={
          <Button
            variant="ghost"
            p={0}
            gap="$tw1"
            mih={44}
            aria-label={`${texts.title()}: ${names[mode]}`}
            iconAfter={<ChevronDown size={16} color={color.neutralGray800} />}
          >
            <Text>{names[mode]}</Text>
          </Button>
        }
      />
    </ControlRow>
  );
}
