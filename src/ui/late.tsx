import { type ComponentType, lazy, Suspense } from 'react';

const TRY_AGAIN_AFTER = 2_000;

/**
 * A part that few people open, with the scripts that only it needs. Until these are there it draws nothing: without a
 * network that may take a while.
 */
export function late<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  const Part = lazy(async () => {
    for (;;) {
      try {
        return { default: await load() };
      } catch {
        await new Promise((resolve) => setTimeout(resolve, TRY_AGAIN_AFTER));
      }
    }
  });
  return function Late(props: Props) {
    return (
      <Suspense fallback={null}>
        <Part {...props} />
      </Suspense>
    );
  };
}
