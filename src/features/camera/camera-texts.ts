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
  notOpened: "The camera can't be opened. Close other apps that use it and try again.",
  notCaptured: "The photo wasn't taken. Please try again.",
  notRecorded: "The video wasn't recorded. Please try again.",
  notUsed: "The photo couldn't be finished. Please try again.",
  spoken: {
    takePhoto: 'Take photo',
    startRecording: 'Start recording',
    stopRecording: 'Stop recording',
    flipCamera: 'Flip camera',
    flash: 'Flash',
    addText: 'Add text',
    draw: 'Draw',
    smaller: 'Smaller text',
    larger: 'Larger text',
  },
} as const;
