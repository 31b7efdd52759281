export { TeamLobbyScreen as default } from '@/features/team-report/team-lobby-screen';
