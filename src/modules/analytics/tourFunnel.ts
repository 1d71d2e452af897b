/** What events tell of somebody who came by the first tour. */
export const tourFunnel = {
  landing_name: 'Tour install',
  funnel_source: 'Tour install',
  funnel_type: 'unintentional',
  have_quiz: 'yes',
};
