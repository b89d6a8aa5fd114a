/** The texts of a batch that its participants read, by the section of the form template that shows each. */
export const batchTexts = {
  about: [
    { field: 'objective', block: 'Objectives', label: 'BATCH_OBJECTIVES' },
    { field: 'agenda', block: 'Agenda', label: 'AGENDA' },
    { field: 'pre_requisistes', block: 'Prerequisites', label: 'BATCH_PREREQUISITES' },
    { field: 'trainingEquipment', block: 'Training Equipment', label: 'BATCH_EQUIPMENT' },
    { field: 'other', block: 'Other', label: 'BATCH_OTHER' },
  ],
  journey: [
    { field: 'travel', block: 'Travle By', label: 'BATCH_TRAVEL' },
    { field: 'hotel', block: 'Near By Hotel', label: 'BATCH_HOTEL' },
    { field: 'siteToVisit', block: 'Site to Visit', label: 'BATCH_SITES' },
    { field: 'shoppingFacilities', block: 'Shopping Facilities', label: 'BATCH_SHOPS' },
  ],
} as const;
