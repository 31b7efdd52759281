import { Image } from 'expo-image';

import { currentLL, useI18nContext } from '@/i18n/i18n-context';
import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { envConfig } from '@/services/env-config';
import { miscellaneousEndpoint } from '@/services/files/attachment-endpoint';
import { useRouter } from '@/services/navigation/use-router';
import { failureReason } from '@/services/query/mutation-failure';
import { useQuery } from '@/services/query/queries';
import { color, ListEmptyItem, ListFailedItem, Screen, ScreenHeader, ScrollView, Spinner, Text } from '@/ui';
import { useOpenAddress } from '@/ui/open-address';
import { Pressable } from '@/ui/pressable';

interface VideoTutorial {
  /** Ends with the id of the video. */
  videoURL: string;
  title: string;
}

export class VideoTutorialRepository {
  async getVideoTutorial(locale: string) {
    const path = miscellaneousEndpoint.GET_MISCELLANEOUS_VIDEO_TUTORIAL({ locale });
    const reply = await apiClient.client.get<VideoTutorial[]>(path);
    return dataOf(reply, currentLL().errors.checkInternetConnection()) ?? [];
  }
}

export const videoTutorialRepository = new VideoTutorialRepository();

function useVideoTutorialQuery() {
  const { locale } = useI18nContext();
  return useQuery({
    queryKey: ['selectedLang', locale],
    queryFn: () => videoTutorialRepository.getVideoTutorial(locale),
    // In offline mode it would wait without a word.
    networkMode: 'always',
  });
}

/** Videos in the language of the app. They play where the phone plays such addresses. */
export function VideoTutorialScreen() {
  const { LL } = useI18nContext();
  const { back } = useRouter();
  const { data, error, isFetching, refetch } = useVideoTutorialQuery();
  const isLoading = !data && isFetching;
  return (
    <Screen>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title>{LL.settings.screen.videoTutorials()}</ScreenHeader.Title>
      </ScreenHeader>
      <ScrollView f={1} contentContainerStyle={{ padding: 16, gap: 16 }}>
        {isLoading && <Spinner size="large" color="$primary" />}
        {!isLoading && !data && <ListFailedItem reason={failureReason(error)} onRetry={() => void refetch()} />}
        {data?.length === 0 && <ListEmptyItem title={LL.settings.screen.noTutorials()} />}
        {data?.map((tutorial) => (
          <Tutorial key={tutorial.videoURL} {...tutorial} />
        ))}
      </ScrollView>
    </Screen>
  );
}

function Tutorial({ videoURL, title }: VideoTutorial) {
  const openAddress = useOpenAddress();
  const id = videoURL.slice(videoURL.lastIndexOf('/') + 1);
  return (
    <Pressable
      role="link"
      jc="flex-start"
      gap="$tw3"
      p={0}
      br="$tw2"
      hoverStyle={{ backgroundColor: '$backgroundHover' }}
      onPress={() => void openAddress(videoURL)}
    >
      <Image
        source={`${envConfig.videoStillsUrl}/vi/${encodeURIComponent(id)}/0.jpg`}
        contentFit="cover"
        style={{ width: 80, height: 60, borderRadius: 8, backgroundColor: color.neutralGray200 }}
      />
      <Text f={1} ta="left">
        {title}
      </Text>
    </Pressable>
  );
}
