import { Poppins_400Regular } from '@expo-google-fonts/poppins/400Regular';
import { Poppins_400Regular_Italic } from '@expo-google-fonts/poppins/400Regular_Italic';
import { Poppins_500Medium } from '@expo-google-fonts/poppins/500Medium';
import { Poppins_500Medium_Italic } from '@expo-google-fonts/poppins/500Medium_Italic';
import { Poppins_600SemiBold } from '@expo-google-fonts/poppins/600SemiBold';
import { Poppins_600SemiBold_Italic } from '@expo-google-fonts/poppins/600SemiBold_Italic';
import { Poppins_800ExtraBold } from '@expo-google-fonts/poppins/800ExtraBold';
import { Poppins_800ExtraBold_Italic } from '@expo-google-fonts/poppins/800ExtraBold_Italic';

/** Each face by the name that phones know it by. The bundler gives an asset's number on phones, its address in browsers. */
export const fontFiles = {
  PoppinsRegular: { weight: '400', style: 'normal', file: Poppins_400Regular },
  PoppinsMedium: { weight: '500', style: 'normal', file: Poppins_500Medium },
  PoppinsSemiBold: { weight: '600', style: 'normal', file: Poppins_600SemiBold },
  PoppinsExtraBold: { weight: '800', style: 'normal', file: Poppins_800ExtraBold },
  PoppinsRegularItalic: { weight: '400', style: 'italic', file: Poppins_400Regular_Italic },
  PoppinsMediumItalic: { weight: '500', style: 'italic', file: Poppins_500Medium_Italic },
  PoppinsSemiBoldItalic: { weight: '600', style: 'italic', file: Poppins_600SemiBold_Italic },
  PoppinsExtraBoldItalic: { weight: '800', style: 'italic', file: Poppins_800ExtraBold_Italic },
};
