import ChevronDown from 'lucide-react-native/icons/chevron-down';

import { useI18nContext } from '@/i18n/i18n-context';
import { MediaQuality } from '@/services/files/media-quality';
import { Button, color } from '@/ui';
import { OptionMenu } from '@/ui/option-menu';

interface Props {
  /** Nothing for a size that no option has. */
  quality?: MediaQuality;
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  isDisabled: boolean;
  onSelect: (quality: MediaQuality) => void;
}

export function CameraResolutionPicker({ quality, isOpen, onOpenChange, isDisabled, onSelect }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.camera;
  const options = Object.values(MediaQuality).map((value) => ({ value, label: texts[value]() }));
  return (
    <OptionMenu
      title={texts.selectQuality()}
      options={options}
      value={quality}
      onSelect={onSelect}
      open={isOpen}
      onOpenChange={onOpenChange}
      trigger={
        <Button
          testID="camera-resolution-picker"
          als="center"
          w={200}
          bg="$shade0"
          boc="$shade0"
          color="$neutralGray800"
          disabled={isDisabled}
          iconAfter={<ChevronDown size={20} color={color.neutralGray800} />}
        >
          {quality ? texts[quality]() : texts.selectQuality()}
        </Button>
      }
    />
  );
}
