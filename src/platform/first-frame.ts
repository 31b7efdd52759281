/** The address of a video with its first frame: some browsers show nothing before the first moment that is asked for. */
export const withFirstFrame = (address: string): string => `${address.replace(/#.*/, '')}#t=0.001`;
