const funnels = {
  'Tour install': {
    landing_name: 'Tour install',
    funnel_source: 'Tour install',
    funnel_type: 'unintentional',
    have_quiz: 'yes',
  },
};

/** Returns the event parameters for a marketing funnel, such as "Tour install". */
export const getRtParamsBySource = ({ source }: { source: keyof typeof funnels }) => funnels[source];

export const tourFunnelParams = getRtParamsBySource({ source: 'Tour install' });
