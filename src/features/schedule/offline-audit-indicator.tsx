/*
 * Draws one line that tells how the offline data stands and offers the press that fits. Two
 * sources feed it: the query of the team audits, which is looked at first, and the status of the
 * questionnaire operation, which the switch turns into one element. States that a person can act
 * on become an `Action`, those that are only reported a `Result`, and a failure puts both side by
 * side.
 */
import { useAtomValue } from 'jotai';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleX from 'lucide-react-native/icons/circle-x';
import Download from 'lucide-react-native/icons/download';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import X from 'lucide-react-native/icons/x';
import { type ComponentProps, type ReactElement } from 'react';

import { useOfflineAuditOperationController } from '@/audits/offline/offline-audit-operation-controller';
import { OfflineAuditStatus, questionnaireDownloadProgressAtom } from '@/audits/offline/offline-audit-state';
import { useAutoDownload } from '@/audits/team/use-auto-download';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { Button, color, Separator, Spinner, Text, useToastController, XStack } from '@/ui';

/**
 * A plain hex value beside the kit's colour tokens; the up-to-date and the updated line share it.
 */
const UPDATED = '#73AB73';

/** How it stands with what an audit without a network needs, and what can be done about it. */
export function OfflineAuditIndicator() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const { runWithConnectivityCheck } = useConnectivity();
  const progress = useAtomValue(questionnaireDownloadProgressAtom);
  // The callbacks only add a toast. What is drawn follows from the status, the team query,
  // `progress` and `showCompleted`.
  const { offlineAuditStatus, ...handlers } = useOfflineAuditOperationController({
    onUpToDate: () => toast.show(LL.questionnaire.toast.successUpdate(), { preset: 'success' }),
    onDownloaded: () => toast.show(LL.questionnaire.toast.successDownload(), { preset: 'success' }),
  });

  const { query: teamAudits, showCompleted } = useAutoDownload();

  // Stands before the switch, so the spinner of the team audits hides whatever the questionnaire
  // operation reports, and nothing can be pressed meanwhile.
  if (teamAudits.isFetching) {
    return (
      <Result icon={<Spinner size="small" h={18} color={color.indicatorYellow} />} color={color.indicatorYellow}>
        {`${LL.common.downloading()}...`}
      </Result>
    );
  }
  // A running download wins over a failed team query, because its line carries the cancel press.
  // In any other status the failure shows, even over a `SUCCESS`.
  if (teamAudits.isError && offlineAuditStatus !== OfflineAuditStatus.DOWNLOADING) {
    // Retries the team query and not the questionnaire operation, which the `FAILED` case repeats
    // through its own handler.
    return <Failure onRetry={() => void teamAudits.refetch()} />;
  }
  switch (offlineAuditStatus) {
    // At 0 the label ends in dots; from then on it holds the figure, so 35 gives ` (35%)`. `name`
    // adds the cancel word for screen readers, since on the screen only the X tells it.
    case OfflineAuditStatus.DOWNLOADING:
      return (
        <Action
          icon={<Spinner size="small" h={18} color={color.indicatorYellow} />}
          iconAfter={<X size={16} color={color.indicatorYellow} />}
          label={LL.common.downloading() + (progress > 0 ? ` (${progress}%)` : '...')}
          name={LL.common.cancel()}
          color={color.indicatorYellow}
          onPress={runWithConnectivityCheck(handlers.handlePressDownloading)}
        />
      );
    case OfflineAuditStatus.FAILED:
      return <Failure onRetry={runWithConnectivityCheck(handlers.handlePressFailed)} />;
    case OfflineAuditStatus.SUCCESS:
      return <Updated />;
    case OfflineAuditStatus.UP_TO_DATE:
      return (
        <Result icon={<CircleCheck size={16} color={UPDATED} />} color={UPDATED}>
          {LL.common.upToDate()}
        </Result>
      );
    case OfflineAuditStatus.DOWNLOAD_AVAILABLE:
      return (
        <Action
          icon={<Download size={16} color={color.secondary900} />}
          label={LL.common.update()}
          color={color.secondary900}
          onPress={runWithConnectivityCheck(handlers.handlePressUpdate)}
        />
      );
    case OfflineAuditStatus.CANCELLED:
      return (
        <Result icon={<CircleX size={16} color={color.indicatorRed} />} color={color.indicatorRed}>
          {LL.common.cancelled()}
        </Result>
      );
    case OfflineAuditStatus.REFRESHING:
      return (
        <Result icon={<Spinner size="small" h={18} color={color.primary} />} color={color.primary}>
          {LL.common.refreshing()}
        </Result>
      );
    case OfflineAuditStatus.REFRESH:
      // Hides the check for updates behind the same line as `SUCCESS`, so no check can be started
      // here while `showCompleted` is true.
      if (showCompleted) return <Updated />;
      return (
        <Action
          icon={<RefreshCw size={16} color={color.primary} />}
          label={LL.common.checkUpdate()}
          onPress={runWithConnectivityCheck(handlers.handlePressRefresh)}
        />
      );
  }
}

function Updated() {
  const { LL } = useI18nContext();
  return (
    <Result icon={<CircleCheck size={16} color={UPDATED} />} color={UPDATED}>
      {LL.common.updated()}
    </Result>
  );
}

/**
 * The caller decides what a retry repeats. Text and button are siblings, which keeps the button
 * outside the element with `role="status"`.
 */
function Failure({ onRetry }: { onRetry: () => void }) {
  const { LL } = useI18nContext();
  return (
    <XStack ai="center" gap="$tw2">
      <Result icon={<CircleX size={16} color={color.indicatorRed} />} color={color.indicatorRed}>
        {LL.common.failed()}
      </Result>
      <Separator vertical h={16} boc="$neutralGray300" />
      <Action icon={<RefreshCw size={16} color={color.primary} />} label={LL.common.retry()} onPress={onRetry} />
    </XStack>
  );
}

type TextColor = ComponentProps<typeof Text>['color'];

interface ActionProps {
  icon: ReactElement;
  iconAfter?: ReactElement;
  label: string;
  /** What a press does, where the label doesn't say it. */
  name?: string;
  color?: TextColor;
  onPress: () => void;
}

/**
 * `color` is renamed because its default reads the imported `color`; under the same name it would
 * refer to itself and throw. Without a `name` there is no `aria-label`, and the label itself names
 * the button.
 */
function Action({ icon, iconAfter, label, name, color: textColor = color.primary, onPress }: ActionProps) {
  return (
    <Button
      variant="link"
      p={0}
      gap="$tw1"
      hitSlop={14}
      icon={icon}
      iconAfter={iconAfter}
      aria-label={name && `${label} ${name}`}
      onPress={onPress}
    >
      <Text caption bold color={textColor}>
        {label}
      </Text>
    </Button>
  );
}

/**
 * Inside this function `color` is the given value and hides the imported tokens. `children` has to
 * be one string, which is why the dots are joined to the text in a template.
 */
function Result({ icon, color, children }: { icon: ReactElement; color: TextColor; children: string }) {
  return (
    <XStack role="status" ai="center" gap="$tw1">
      {icon}
      <Text caption bold color={color}>
        {children}
      </Text>
    </XStack>
  );
}
