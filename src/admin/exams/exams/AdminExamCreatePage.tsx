import { ExamFormPage } from './ExamFormPage'

const AdminExamCreatePage = () => <ExamFormPage />
export default AdminExamCreatePage
