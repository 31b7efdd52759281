import { useAtom } from 'jotai';
import { useEffect } from 'react';

import { isDefaultCameraResolutionAtom, selectedCameraResolutionAtom } from '@/audits/answering/questionnaire-state';
import { useUserOrganizationQuery } from '@/services/organization/organization-settings';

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
}
