/** In English in every language. */
export const cameraTexts = {
  asking: {
    camera: 'Requesting camera permission...',
    microphone: 'Requesting microphone permission...',
  },
  denied: {
    camera: 'Camera access denied.',
    microphone: 'Microphone access denied.',
  },
  deniedForGood: {
    camera: 'Camera access denied. Please enable it in settings.',
    microphone: 'Microphone access denied. Please enable it in settings.',
  },
  notAsked: {
    camera: 'Failed to request camera permission. Please try again.',
    microphone: 'Failed to request microphone permission. Please try again.',
  },
} as const;
