import { useAtom } from 'jotai';
import { useEffect } from 'react';

import { useUserOrganizationQuery } from '@/services/organization/organization-settings';
import { personalCell } from '@/services/stores/personal-cell';

/** "small", "medium", "large", "original", or the organisation's own value. */
export const selectedCameraResolutionAtom = personalCell('original');
/** The organisation decides the resolution, not the person. */
export const isDefaultCameraResolutionAtom = personalCell(true);
/** The camera asks for the resolution by itself, once for each audit that is opened. */
export const shouldShowMediaQualitySelectorAtom = personalCell(true);

/** What the organisation says about photos holds again after each use of the camera. */
export function useCameraSettings() {
  const { data: organization } = useUserOrganizationQuery();
  const [isDefault, setDefault] = useAtom(isDefaultCameraResolutionAtom);
  const [resolution, setResolution] = useAtom(selectedCameraResolutionAtom);

  useEffect(() => {
    if (!organization) return;
    setDefault(organization.isDefaultCameraResolution ?? isDefault);
    setResolution(organization.cameraResolutionSize ?? resolution);
  }, [organization, isDefault, resolution, setDefault, setResolution]);

  return { isDefault, resolution, setResolution };
}
