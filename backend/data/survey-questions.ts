/*
 * Holds the satisfaction survey in English and in Indonesian as plain data, built by one small
 * helper for each type of question. Both have the same structure: a score with follow-up
 * questions, a checklist and an open question. Only the ids and the wording differ, so a question
 * added to one has to be added to the other if they are to stay alike.
 */
import { type NpsQuestion, type NpsQuestionnaire } from '@/domain/nps';

/**
 * The keys of `conditions` are ranges of the score as text, both ends included. The surveys below
 * use "0-6", "7-8" and "9-10", which cover 0 to 10 without a gap or an overlap: a 3 falls under
 * the checklist and the open question, a 7 under a single open question.
 */
const score = (content: string, conditions: Record<string, NpsQuestion[]>): NpsQuestion => ({
  content,
  type: 'score',
  checklists: [],
  isConditional: true,
  conditionalQuestion: { conditions },
});
/**
 * `checklists` is there even without options, as an empty list.
 */
const open = (content: string): NpsQuestion => ({ content, type: 'open', checklists: [], isConditional: false });
const checklist = (content: string, checklists: string[]): NpsQuestion => ({
  content,
  type: 'checklist',
  checklists,
  isConditional: false,
});

/** For everybody whose language has no survey of its own. */
export const englishSurvey: NpsQuestionnaire = {
  questionnaireID: 'satisfaction-en',
  questions: [
    score('How likely are you to recommend Tavelo to a colleague?', {
      '0-6': [
        checklist('What made your work harder?', [
          'Slow lists',
          'Missing reports',
          'Too many steps',
          'Others (Please specify)',
        ]),
        open('What should we mend first?'),
      ],
      '7-8': [open('What would make Tavelo a little better?')],
      '9-10': [open('What do you like most about Tavelo?')],
    }),
    checklist('Which parts of Tavelo do you use every week?', [
      'Schedules',
      'Issues',
      'Reports',
      'Gallery',
      'Others (Please specify)',
    ]),
    open('Is there anything else that you want to tell us?'),
  ],
};

/**
 * The ranges are keys, not wording, so they stay the same as in the English survey.
 */
export const indonesianSurvey: NpsQuestionnaire = {
  questionnaireID: 'satisfaction-id',
  questions: [
    score('Seberapa besar kemungkinan Anda merekomendasikan Tavelo kepada rekan kerja?', {
      '0-6': [
        checklist('Apa yang mempersulit pekerjaan Anda?', [
          'Daftar lambat',
          'Laporan hilang',
          'Terlalu banyak langkah',
          'Lainnya (mohon beritahu kami)',
        ]),
        open('Apa yang harus kami perbaiki lebih dulu?'),
      ],
      '7-8': [open('Apa yang dapat membuat Tavelo sedikit lebih baik?')],
      '9-10': [open('Apa yang paling Anda sukai dari Tavelo?')],
    }),
    checklist('Bagian Tavelo mana yang Anda gunakan setiap minggu?', [
      'Jadwal',
      'Isu',
      'Laporan',
      'Galeri',
      'Lainnya (mohon beritahu kami)',
    ]),
    open('Adakah hal lain yang ingin Anda sampaikan?'),
  ],
};
