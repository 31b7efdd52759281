import { Stack } from 'expo-router';

import { PlaceholderScreen } from '@/features/shell/placeholder-screen';
import { useI18nContext } from '@/i18n/i18n-context';

export default function IssueReviewRequestRoute() {
  const { LL } = useI18nContext();
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: LL.issue.issues.issueReview.requestForApproval() }} />
      <PlaceholderScreen hasHeader={false} />
    </>
  );
}
