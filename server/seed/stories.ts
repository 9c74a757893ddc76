/** An initial story. `scripts/recordings.mjs` creates a recording if `isSpoken` is true. */
export interface SeedStory {
  /**
   * The English title, which is not used as a key here: a story has no id field, and its recording
   * path is built from a number. With ids that start at 1 and follow the order of the array, 'Gate
   * Twelve' is story 3 and its recording is 'audio/story-3.mp3'. Rewording the title leaves that
   * path unchanged, whereas putting a new story in front of it would make it story 4, and the path
   * would then point to another recording.
   */
  title: string
  /**
   * The Vietnamese title, required like the English one. It is a free translation, so it can't be
   * derived from the title or checked against it word by word: 'Grandmother Learns to Text' uses
   * 'Bà ngoại', which says that she is the mother's mother, something the English leaves open.
   * Keep the choice of words in line with the Vietnamese paragraphs, which call her the same.
   */
  vi: string
  /**
   * A teaser in English. It has no Vietnamese counterpart, unlike the description of a course,
   * which comes with `viDescription`. It raises a question without giving away the ending: 'Tuan
   * buys ten chairs and gets nine.' does not say where the tenth one is, which the reader works
   * out when he stands up in the last sentence. It can be missing, as it is for 'The Night Train',
   * so a page that shows it has to cope with undefined.
   */
  description?: string
  /**
   * The difficulty on the CEFR scale, from 'A1' for beginners to 'C2' for mastery. These codes
   * sort correctly as plain text, because the letter and then the digit rise with the difficulty,
   * so 'A2' comes before 'B1'. The type is a plain string and not a union like the type of a word,
   * so the compiler accepts a typing error such as 'a2' or 'B3', and code that filters by an exact
   * level would then not find the story.
   */
  level: string
  /** The paragraphs, each in both languages. */
  text: [en: string, vi: string][]
  /** The id of the topic whose picture the story uses. */
  picture?: number
  /**
   * Missing means undefined, which a plain condition treats like false. The first four stories set
   * it, but nothing depends on their being first: the flag belongs to the single story, so a later
   * one can get a recording without being moved, unlike the sound words with their count. A
   * recording keeps the wording it was created from, so a change to the paragraphs of such a story
   * calls for a new recording, or the audio and the text no longer match.
   */
  isSpoken?: boolean
}

/**
 * Not sorted by level: the list starts with 'A2', 'A1', 'B1', so code that needs an order of
 * difficulty has to sort it. The length varies from one paragraph in 'The Silence Collector' to
 * five in 'The Yellow Umbrella'. The English text drops most Vietnamese accents from names, which
 * makes different names look alike: 'Hue' is the sister 'Huệ' in 'The Last Mango' and the city
 * 'Huế' in 'The Night Train'. Replacing names across the whole list would therefore damage a
 * translation. A picture number is a topic id, so 5 on 'Gate Twelve' means 'At the airport'.
 */
export const seedStories: SeedStory[] = [
  {
    title: 'The Yellow Umbrella',
    vi: 'Chiếc ô vàng',
    description: 'A forgotten umbrella brings two neighbours together.',
    level: 'A2',
    isSpoken: true,
    text: [
      [
        'Lan takes the same bus to work every morning. One rainy Monday she finds a yellow umbrella on her seat. Nobody asks for it, so she takes it with her and writes a small note: "Is this yours? Call me."',
        'Sáng nào Lan cũng đi làm bằng cùng một chuyến xe buýt. Một sáng thứ Hai mưa gió, cô thấy một chiếc ô vàng trên ghế của mình. Không ai hỏi đến nó, nên cô mang theo và viết một mẩu giấy nhỏ: "Cái này của bạn à? Hãy gọi cho tôi."',
      ],
      [
        'She puts the note at the bus stop. For three days her phone is silent. On Thursday the rain stops, and Lan nearly forgets the umbrella. Then, in the evening, somebody knocks at her door.',
        'Cô dán mẩu giấy ở trạm xe buýt. Suốt ba ngày điện thoại im lặng. Thứ Năm trời tạnh mưa, và Lan gần như quên chiếc ô. Rồi đến tối, có người gõ cửa nhà cô.',
      ],
      [
        'It is an old man with a kind face. "I live upstairs," he says. "I saw your note, but I do not like phones." The umbrella was a present from his wife, many years ago. He was very sad when he lost it.',
        'Đó là một ông cụ có gương mặt hiền hậu. "Tôi sống ở tầng trên," ông nói. "Tôi đã thấy mẩu giấy của cô, nhưng tôi không thích điện thoại." Chiếc ô là món quà vợ ông tặng từ nhiều năm trước. Ông đã rất buồn khi làm mất nó.',
      ],
      [
        "Lan gives it back and asks him to come in. They drink tea and talk until ten o'clock. He tells her about the city when it was small, when there were more bicycles than cars and everyone in the street knew everyone else. Lan has lived in this house for two years, and she does not know one neighbour by name.",
        'Lan trả lại chiếc ô và mời ông vào nhà. Họ uống trà và trò chuyện đến mười giờ. Ông kể cho cô nghe về thành phố khi nó còn nhỏ, khi xe đạp nhiều hơn ô tô và cả phố đều biết nhau. Lan đã sống trong ngôi nhà này hai năm mà chưa biết tên một người hàng xóm nào.',
      ],
      [
        'The next morning it rains again. At the door Lan finds a yellow umbrella and a note: "It is big enough for two. Your bus is my bus."',
        'Sáng hôm sau trời lại mưa. Lan thấy trước cửa một chiếc ô vàng và một mẩu giấy: "Nó đủ rộng cho hai người. Chuyến xe của cô cũng là chuyến xe của tôi."',
      ],
    ],
  },
  {
    title: 'A Very Small Restaurant',
    vi: 'Quán ăn bé xíu',
    description: 'It has one table, one dish and a long queue.',
    level: 'A1',
    picture: 3,
    isSpoken: true,
    text: [
      [
        'Mr. Ba has a restaurant. It is very small. There is one table and there are four chairs.',
        'Ông Ba có một quán ăn. Quán rất nhỏ. Chỉ có một cái bàn và bốn cái ghế.',
      ],
      [
        'He cooks one dish: noodle soup. People wait in the street for an hour. "Why don\'t you buy more tables?" a guest asks.',
        'Ông chỉ nấu một món: phở. Mọi người đợi ngoài đường cả tiếng. "Sao ông không mua thêm bàn?" một vị khách hỏi.',
      ],
      [
        'Mr. Ba smiles. "With one table," he says, "I can talk to everyone."',
        'Ông Ba mỉm cười. "Chỉ có một bàn," ông nói, "thì tôi mới trò chuyện được với tất cả mọi người."',
      ],
    ],
  },
  {
    title: 'Gate Twelve',
    vi: 'Cửa số mười hai',
    description: 'Minh has ten minutes to catch his plane, and no shoes.',
    level: 'B1',
    picture: 5,
    isSpoken: true,
    text: [
      [
        'Minh was already late when the woman at security asked him to take off his shoes. He put them into a box, walked through the gate and looked up at the clock. Ten minutes.',
        'Minh đã muộn rồi thì cô nhân viên an ninh lại yêu cầu anh cởi giày. Anh bỏ giày vào khay, bước qua cổng và nhìn lên đồng hồ. Còn mười phút.',
      ],
      [
        'He grabbed his bag and ran. Only at gate twelve did he notice how cold the floor was. His shoes were still at security.',
        'Anh vớ lấy túi và chạy. Mãi đến cửa số mười hai anh mới thấy sàn nhà lạnh thế nào. Đôi giày vẫn còn ở chỗ kiểm tra an ninh.',
      ],
      [
        '"Last call," said the man at the gate, and looked at his feet. Then he took a pair of hotel slippers out of his own suitcase. "Size forty-two. Have a good flight."',
        '"Lần gọi cuối," người đàn ông ở cửa nói rồi nhìn xuống chân anh. Sau đó ông lấy từ va li của mình ra một đôi dép khách sạn. "Cỡ bốn mươi hai. Chúc anh bay vui vẻ."',
      ],
    ],
  },
  {
    title: 'Grandmother Learns to Text',
    vi: 'Bà ngoại học nhắn tin',
    description: 'Her first message has only three words.',
    level: 'A1',
    picture: 2,
    isSpoken: true,
    text: [
      [
        'Grandmother has a new phone. Mai shows her how to write a message. It takes all afternoon.',
        'Bà ngoại có điện thoại mới. Mai chỉ cho bà cách viết tin nhắn. Mất cả buổi chiều.',
      ],
      [
        'In the evening Mai is at home. Her phone rings. There is a message: "Eat your dinner."',
        'Buổi tối Mai đã về nhà. Điện thoại của cô reo. Có một tin nhắn: "Ăn tối đi."',
      ],
    ],
  },
  {
    title: 'The Last Mango',
    vi: 'Quả xoài cuối cùng',
    description: 'Two sisters, one mango and a fair plan.',
    level: 'A2',
    text: [
      [
        'There was one mango left on the tree. "I saw it first," said Hoa. "But I am the one who can climb," said her sister Hue.',
        'Trên cây còn lại một quả xoài. "Em thấy trước," Hoa nói. "Nhưng chị mới là người biết trèo cây," chị Huệ đáp.',
      ],
      [
        'Their mother gave them a knife. "One of you cuts," she said, "and the other one chooses." Never was a mango cut so carefully.',
        'Mẹ đưa cho hai chị em một con dao. "Một đứa cắt," mẹ nói, "còn đứa kia được chọn." Chưa từng có quả xoài nào được cắt cẩn thận đến thế.',
      ],
    ],
  },
  {
    title: 'A Map Without Names',
    vi: 'Tấm bản đồ không tên',
    description: 'A tourist asks the way and sees more than he planned.',
    level: 'B1',
    picture: 7,
    text: [
      [
        'The map that the hotel gave him showed every street but not a single name. "That is how we keep our guests awake," said the receptionist.',
        'Tấm bản đồ khách sạn đưa cho anh có đủ mọi con phố nhưng không có lấy một cái tên. "Như thế khách của chúng tôi mới tỉnh táo," cô lễ tân nói.',
      ],
      [
        'So he had to ask. A barber sent him to a temple, a student to a bookshop, and a child, very seriously, to the best ice cream in the world. He never found the museum.',
        'Thế là anh phải hỏi đường. Bác thợ cắt tóc chỉ anh đến một ngôi chùa, cậu sinh viên chỉ đến một hiệu sách, còn một em bé thì rất nghiêm túc chỉ anh đến hàng kem ngon nhất thế giới. Anh chẳng bao giờ tìm thấy viện bảo tàng.',
      ],
    ],
  },
  {
    title: 'The Night Train',
    vi: 'Chuyến tàu đêm',
    level: 'B2',
    text: [
      [
        'Somewhere between Hue and Da Nang the train stopped, and the lights went out. In the dark, people who had ignored each other for hours began to talk.',
        'Đâu đó giữa Huế và Đà Nẵng, đoàn tàu dừng lại và đèn tắt. Trong bóng tối, những người suốt mấy tiếng không để ý đến nhau bắt đầu trò chuyện.',
      ],
      [
        'Someone shared oranges; someone else knew a song. When the lights came back an hour later, nobody was sure whether to be glad.',
        'Người thì chia cam, người thì biết một bài hát. Khi đèn sáng lại một tiếng sau đó, chẳng ai chắc mình có nên vui hay không.',
      ],
    ],
  },
  {
    title: 'The Cat in Room Five',
    vi: 'Con mèo ở phòng số năm',
    description: 'The hotel says that it has no cat. The guest knows better.',
    level: 'A2',
    picture: 6,
    text: [
      [
        '"There is a cat in my room," said the guest. "We do not have a cat," said the manager.',
        '"Có một con mèo trong phòng tôi," vị khách nói. "Chúng tôi không nuôi mèo," người quản lý đáp.',
      ],
      [
        'They opened the door together. On the pillow lay a cat with five kittens. "Now," said the manager slowly, "we have six."',
        'Họ cùng mở cửa. Trên gối là một con mèo với năm chú mèo con. "Bây giờ thì," người quản lý nói chậm rãi, "chúng tôi có sáu con."',
      ],
    ],
  },
  {
    title: 'Letters to a Lighthouse',
    vi: 'Thư gửi ngọn hải đăng',
    description: 'For thirty years the keeper answered every one of them.',
    level: 'C1',
    text: [
      [
        'Children wrote to the lighthouse because their teacher had told them, half in jest, that it must be lonely. The keeper, a man of few words in company, turned out to be extravagant on paper.',
        'Bọn trẻ viết thư cho ngọn hải đăng vì cô giáo nửa đùa nửa thật bảo rằng hẳn nó cô đơn lắm. Người gác đèn, vốn kiệm lời khi gặp người khác, hóa ra lại rất hào phóng trên trang giấy.',
      ],
      [
        'When the light was finally automated, four hundred former children came to switch it on.',
        'Khi ngọn đèn cuối cùng được tự động hóa, bốn trăm người từng là những đứa trẻ ấy đã đến để bật nó lên.',
      ],
    ],
  },
  {
    title: 'Nine Red Chairs',
    vi: 'Chín chiếc ghế đỏ',
    description: 'Tuan buys ten chairs and gets nine.',
    level: 'A1',
    text: [
      [
        'Tuan buys ten red chairs. The shop sends nine. He calls the shop.',
        'Tuấn mua mười chiếc ghế đỏ. Cửa hàng gửi chín chiếc. Anh gọi cho cửa hàng.',
      ],
      [
        '"Please count again," the woman says. Tuan counts again. Nine. Then he stands up.',
        '"Anh đếm lại giúp ạ," người phụ nữ nói. Tuấn đếm lại. Chín. Rồi anh đứng dậy.',
      ],
    ],
  },
  {
    title: 'The Interview',
    vi: 'Buổi phỏng vấn',
    description: 'He prepared for every question but the first.',
    level: 'B2',
    text: [
      [
        'Quan had prepared for three weeks. He knew his strengths, and he had chosen a weakness that sounded like one more strength.',
        'Quân đã chuẩn bị suốt ba tuần. Anh thuộc lòng những điểm mạnh, và đã chọn một điểm yếu nghe như thêm một điểm mạnh nữa.',
      ],
      [
        '"Would you like tea or coffee?" the director asked. Quan opened his mouth, and nothing came out.',
        '"Anh dùng trà hay cà phê?" giám đốc hỏi. Quân mở miệng, và không thốt nên lời.',
      ],
    ],
  },
  {
    title: 'Snow in the South',
    vi: 'Tuyết ở miền Nam',
    description: 'A girl from the Mekong Delta waits for winter.',
    level: 'B1',
    text: [
      [
        'My is seven and has never seen snow. Her father, who drives an ice lorry, promises her some for her birthday.',
        'My bảy tuổi và chưa bao giờ thấy tuyết. Bố em lái xe chở nước đá, hứa sẽ tặng em một ít vào ngày sinh nhật.',
      ],
      [
        'For ten minutes, one hot afternoon in March, there is a white hill in the yard, and all the children of the village stand on it.',
        'Trong mười phút của một buổi chiều tháng Ba nóng nực, có một ngọn đồi trắng giữa sân, và tất cả trẻ con trong làng đứng trên đó.',
      ],
    ],
  },
  {
    title: 'Whose Dog Is This?',
    vi: 'Con chó này của ai?',
    description: 'Every family in the street gives it another name.',
    level: 'A2',
    text: [
      [
        'At number three he is called Rex. At number seven he is Bông. The baker calls him "Sir".',
        'Ở nhà số ba nó tên là Rex. Ở nhà số bảy nó là Bông. Bác bán bánh mì gọi nó là "Ngài".',
      ],
      [
        'He eats breakfast three times a day, and he belongs to nobody. Or perhaps the street belongs to him.',
        'Mỗi ngày nó ăn sáng ba lần, và nó chẳng thuộc về ai. Hoặc có lẽ cả con phố thuộc về nó.',
      ],
    ],
  },
  {
    title: 'The Silence Collector',
    vi: 'Người sưu tầm sự im lặng',
    description: 'He records what others would call nothing.',
    level: 'C2',
    text: [
      [
        'No two silences are alike, he maintained: that of a library hums, that of a quarrel rings, and snow, if one is patient, audibly listens back.',
        'Ông quả quyết rằng không có hai sự im lặng nào giống nhau: im lặng của thư viện thì rì rầm, im lặng sau cuộc cãi vã thì ngân vang, còn tuyết, nếu ta kiên nhẫn, sẽ lắng nghe ta rõ mồn một.',
      ],
    ],
  },
]
