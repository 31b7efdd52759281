/*
 * Fetches the tutorial videos for the app's language and lists them as links with a still picture.
 * The repository asks the API and drops entries that can't be opened, a query caches the result
 * for each language, and the screen draws either the list or a notice with a way to retry. A press
 * hands the address on to be opened outside this page.
 */
import { Image } from 'expo-image';

import { ListNotice } from '@/features/filtering/list-notice';
import { currentLL, useI18nContext } from '@/i18n/i18n-context';
import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { envConfig } from '@/services/env-config';
import { miscellaneousEndpoint } from '@/services/files/attachment-endpoint';
import { useRouter } from '@/services/navigation/use-router';
import { useListState } from '@/services/query/list-state';
import { useQuery } from '@/services/query/queries';
import { color, Screen, ScreenHeader, ScrollView, Text } from '@/ui';
import { useOpenAddress } from '@/ui/open-address';
import { Pressable } from '@/ui/pressable';

interface VideoTutorial {
  /** Ends with the id of the video. */
  videoURL: string;
  title: string;
}

export class VideoTutorialRepository {
  async getVideoTutorial(locale: string) {
    // The language goes into the address of the request, so each language has an answer of its
    // own.
    const path = miscellaneousEndpoint.GET_MISCELLANEOUS_VIDEO_TUTORIAL({ locale });
    const reply = await apiClient.client.get<VideoTutorial[]>(path);
    // This runs outside a component, where a hook can't be called, so the texts come from
    // currentLL. A missing list counts as an empty one.
    const tutorials = dataOf(reply, currentLL().errors.checkInternetConnection()) ?? [];
    // An entry without an address has nothing to open, and the address also serves as its key and
    // as the source of its picture.
    return tutorials.filter(({ videoURL }) => videoURL);
  }
}

export const videoTutorialRepository = new VideoTutorialRepository();

/**
 * The language is part of the key, so a change of language fetches another list and doesn't show
 * the old one under it.
 */
function useVideoTutorialQuery() {
  const { locale } = useI18nContext();
  return useQuery({
    queryKey: ['selectedLang', locale],
    queryFn: () => videoTutorialRepository.getVideoTutorial(locale),
  });
}

/** Videos in the language of the app. They play where the phone plays such addresses. */
export function VideoTutorialScreen() {
  const { LL } = useI18nContext();
  const { back } = useRouter();
  const query = useVideoTutorialQuery();
  // The list is empty while loading and after a first failure too, so the notice needs the state
  // to tell these from a true lack of tutorials.
  const { data = [], error, refetch } = query;
  const state = useListState(query);
  return (
    <Screen>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title>{LL.settings.screen.videoTutorials()}</ScreenHeader.Title>
      </ScreenHeader>
      <ScrollView f={1} contentContainerStyle={{ padding: 16, gap: 16 }}>
        {data.length === 0 && (
          <ListNotice
            state={state}
            error={error}
            onRetry={() => void refetch()}
            emptyTexts={{ title: LL.settings.screen.noTutorials(), description: '' }}
          />
        )}
        {data.map((tutorial) => (
          <Tutorial key={tutorial.videoURL} {...tutorial} />
        ))}
      </ScrollView>
    </Screen>
  );
}

function Tutorial({ videoURL, title }: VideoTutorial) {
  const openAddress = useOpenAddress();
  // What follows the last slash: an address that ends in "/abc" gives "abc". Without a slash
  // lastIndexOf gives -1, and the whole text is taken.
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
