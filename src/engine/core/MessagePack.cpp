#include "engine/core/MessagePack.h"

#include <bit>
#include <limits>

#include "engine/core/RecordReader.h"
#include "engine/core/RecordWriter.h"

namespace engine {
namespace {

constexpr std::string_view kTypeMember = "_type";

class MessagePackWriter {
  public:
    explicit MessagePackWriter(MessagePackForm form) : mForm(form) {}

    void Null() { Byte(0xc0); }
    void Bool(bool flag) { Byte(flag ? 0xc3 : 0xc2); }
    void Integer(std::int64_t number) {
        if (number >= 0) return Unsigned(static_cast<std::uint64_t>(number));
        if (number >= -32) return Byte(static_cast<std::uint8_t>(number));
        if (number >= std::numeric_limits<std::int8_t>::min())
            return Put(0xd0, static_cast<std::uint8_t>(number));
        if (number >= std::numeric_limits<std::int16_t>::min())
            return Put(0xd1, static_cast<std::uint16_t>(number));
        if (number >= std::numeric_limits<std::int32_t>::min())
            return Put(0xd2, static_cast<std::uint32_t>(number));
        Put(0xd3, static_cast<std::uint64_t>(number));
    }
    void Unsigned(std::uint64_t number) {
        if (number < 0x80) return Byte(static_cast<std::uint8_t>(number));
        if (number <= 0xff) return Put(0xcc, static_cast<std::uint8_t>(number));
        if (number <= 0xffff) return Put(0xcd, static_cast<std::uint16_t>(number));
        if (number <= 0xffffffff) return Put(0xce, static_cast<std::uint32_t>(number));
        Put(0xcf, number);
    }
    void Float(float number) { Put(0xca, std::bit_cast<std::uint32_t>(number)); }
    void Double(double number) { Put(0xcb, std::bit_cast<std::uint64_t>(number)); }
    void Enumeration(const EnumInfo&, std::int64_t number) { Integer(number); }
    void Text(std::string_view text) {
        if (text.size() >= 32 && text.size() <= 0xff) {
            Put(0xd9, static_cast<std::uint8_t>(text.size()));
        } else {
            Begin(0xa0, 32, 0xda, text.size());
        }
        mBytes += text;
    }

    void BeginList(std::size_t count) { Begin(0x90, 16, 0xdc, count); }
    void EndList() {}
    void BeginObject(std::size_t count) { Begin(0x80, 16, 0xde, count); }
    void EndObject() {}
    void Key(std::string_view name) { Text(name); }

    bool NamesClass(bool) const { return mForm == MessagePackForm::File; }
    void ClassMember(const ClassInfo& info) {
        Key(kTypeMember);
        const std::string_view pattern = DetailsOf(info).storedAs;
        const std::size_t star = pattern.find('*');
        Text(std::string(pattern.substr(0, star)) + info.name + std::string(pattern.substr(star + 1)));
    }
    bool WantsIntegerKeysInLists() const { return false; }

    std::string TakeBytes() { return std::move(mBytes); }

  private:
    void Byte(std::uint8_t byte) { mBytes += static_cast<char>(byte); }
    template <class T>
    void Put(std::uint8_t mark, T number) {  // the highest byte first
        Byte(mark);
        for (int shift = (sizeof(T) - 1) * 8; shift >= 0; shift -= 8)
            Byte(static_cast<std::uint8_t>(number >> shift));
    }
    // Small counts stand in the mark itself; the mark for 32 bits follows that for 16.
    void Begin(std::uint8_t smallMark, std::size_t smallLimit, std::uint8_t mark16, std::size_t count) {
        if (count < smallLimit) return Byte(static_cast<std::uint8_t>(smallMark | count));
        if (count <= 0xffff) return Put(mark16, static_cast<std::uint16_t>(count));
        Put(static_cast<std::uint8_t>(mark16 + 1), static_cast<std::uint32_t>(count));
    }

    const MessagePackForm mForm;
    std::string mBytes;
};

}  // namespace

Error ReadMessagePack(std::string_view bytes, const TypeInfo& type, void* value) {
    RecordReader reader(type, value, {.typeMember = kTypeMember, .isQualified = true});
    nlohmann::json::sax_parse(bytes.begin(), bytes.end(), &reader, nlohmann::json::input_format_t::msgpack);
    return reader.TakeError();
}

std::string WriteMessagePack(const TypeInfo& type, const void* value, MessagePackForm form) {
    MessagePackWriter writer(form);
    RecordWriter(writer).WriteValue(type, value);
    return writer.TakeBytes();
}

}  // namespace engine
