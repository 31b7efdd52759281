import { useUserOrganizationQuery } from '@/services/organization/organization-settings';
import { type PermissionsMap } from '@/services/users/authed-user';
import { useAuthedUser } from '@/services/users/use-authed-user';

interface Rules {
  /** What the organisation allows: without it nobody may. */
  organization: boolean | undefined;
  /** What the question allows, which decides before the role does. */
  question: boolean | undefined;
  permissions: PermissionsMap | undefined;
}

/** Whether photos may come from the phone's gallery, or only from the camera. */
export function canAccesGallery({ organization, question, permissions }: Rules): boolean {
  if (!organization) return false;
  if (typeof question === 'boolean') return question;
  const may = (source: string) => permissions?.[`application:photo-source:${source}`]?.create === true;
  return may('allow-gallery') || !may('live-camera');
}

/** A follow-up question follows its parent: give what that one allows. */
export function useAllowQuestionnaireAccessGallery(question: boolean | undefined): boolean {
  const { data: user } = useAuthedUser();
  const { data: organization } = useUserOrganizationQuery();
  return canAccesGallery({
    organization: organization?.allowGallery,
    question,
    permissions: user?.roleDetails?.permissionMap,
  });
}
