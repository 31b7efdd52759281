import { type ComponentProps, type ReactElement, type ReactNode } from 'react';

import { SettingItem, Switch, YStack } from '@/ui';

interface RowProps {
  icon: ReactElement<{ size?: number; color?: string }>;
  label: string;
  subLabel?: string;
  /** The row's own control, at its end. */
  children: ReactNode;
}

/** A row that can't be pressed itself. */
export function ControlRow({ icon, label, subLabel, children }: RowProps) {
  return (
    <SettingItem disabled>
      <RowLabel icon={icon} label={label} subLabel={subLabel} />
      {children}
    </SettingItem>
  );
}

/** A row that leads to another page, of the app or the web. */
export function LinkRow({
  icon,
  label,
  href,
}: Pick<RowProps, 'icon' | 'label'> & Pick<ComponentProps<typeof SettingItem>, 'href'>) {
  return (
    <SettingItem href={href}>
      <RowLabel icon={icon} label={label} />
      <SettingItem.Chevron />
    </SettingItem>
  );
}

function RowLabel({ icon, label, subLabel }: Pick<RowProps, 'icon' | 'label' | 'subLabel'>) {
  return (
    <SettingItem.LabelContainer f={1}>
      <SettingItem.Icon>{icon}</SettingItem.Icon>
      <YStack f={1}>
        <SettingItem.Label>{label}</SettingItem.Label>
        {!!subLabel && <SettingItem.SubLabel>{subLabel}</SettingItem.SubLabel>}
      </YStack>
    </SettingItem.LabelContainer>
  );
}

interface SwitchProps {
  /** What is switched, for screen readers. */
  label: string;
  isOn: boolean;
  disabled?: boolean;
  onChange: (isOn: boolean) => void;
}

export function SettingSwitch({ label, isOn, disabled, onChange }: SwitchProps) {
  return (
    <Switch
      aria-label={label}
      checked={isOn}
      disabled={disabled}
      opacity={disabled ? 0.5 : 1}
      onCheckedChange={onChange}
    >
      <Switch.Thumb />
    </Switch>
  );
}
