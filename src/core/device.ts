import { device, DeviceCountryModule, Localization } from '@platform';

export { device };

export const getCountry = (): string => Localization.country;

/** Returns the country of the network or the SIM card. Requests send it with the language, as in "en-US". */
export const getCountryCode = (): string => DeviceCountryModule.countryCode;
