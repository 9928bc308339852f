#include "engine/platform/CurlHttp.h"

#include <curl/curl.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"

namespace engine {
namespace {

constexpr long kStallSeconds = 20;  // with nothing arriving, where no time-out is set
constexpr long kMaxRedirects = 5;

}  // namespace

struct CurlHttp::Transfer {
    Transfer(Id itsId, HttpRequest itsRequest, OnAnswer itsOnAnswer)
        : id(itsId),
          request(std::move(itsRequest)),
          onAnswer(std::move(itsOnAnswer)),
          easy(curl_easy_init()) {
        SetUp();
    }
    ~Transfer() { curl_easy_cleanup(easy); }
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    void SetUp();
    std::size_t AnnouncedSize() const;  // 0: not told
    void MakeRoom() { answer.body.reserve(std::min(AnnouncedSize(), request.maxSize)); }
    static std::size_t OnBytes(const char* bytes, std::size_t, std::size_t count, Transfer* transfer);
    HttpAnswer TakeAnswer(CURLcode result);

    const Id id;
    const HttpRequest request;
    const OnAnswer onAnswer;
    CURL* const easy;
    HttpAnswer answer{};
    bool isTooLarge = false;
};

void CurlHttp::Transfer::SetUp() {
    using enum HttpRequest::Method;
    const bool isLoopback = IsLoopback(request.url);
    curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
    curl_easy_setopt(easy, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, isLoopback ? "http" : "https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "https");
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);    // other threads run, too
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);  // who gives up doesn't wait for a name to be looked up
    if (isLoopback) curl_easy_setopt(easy, CURLOPT_NOPROXY, "*");
    if (request.method == Post) {
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        curl_easy_setopt(easy, CURLOPT_POSTFIELDS, request.body.c_str());
    } else {  // what is posted goes to nobody else
        curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(easy, CURLOPT_MAXREDIRS, kMaxRedirects);
    }
    if (request.method == Head) curl_easy_setopt(easy, CURLOPT_NOBODY, 1L);
    if (request.seconds > 0) {
        curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, static_cast<long>(request.seconds * 1000));
    } else {
        curl_easy_setopt(easy, CURLOPT_LOW_SPEED_LIMIT, 1L);
        curl_easy_setopt(easy, CURLOPT_LOW_SPEED_TIME, kStallSeconds);
    }
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &OnBytes);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
}

std::size_t CurlHttp::Transfer::AnnouncedSize() const {
    curl_off_t size = 0;
    curl_easy_getinfo(easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &size);
    return size > 0 ? static_cast<std::size_t>(size) : 0;
}

std::size_t CurlHttp::Transfer::OnBytes(const char* bytes, std::size_t, std::size_t count,
                                        Transfer* transfer) {
    std::string& body = transfer->answer.body;
    if (body.empty()) transfer->MakeRoom();
    transfer->isTooLarge = count > transfer->request.maxSize - body.size();
    if (transfer->isTooLarge) return 0;  // ends it
    body.append(bytes, count);
    return count;
}

HttpAnswer CurlHttp::Transfer::TakeAnswer(CURLcode result) {
    if (result != CURLE_OK) {
        return {.error = isTooLarge ? "the answer is too large" : curl_easy_strerror(result)};
    }
    long status = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    answer.status = static_cast<int>(status);
    return std::move(answer);
}

CurlHttp::CurlHttp(Runtime& runtime) : mRuntime(runtime) {
    static const CURLcode isReady = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (isReady != CURLE_OK) LogError("No requests can be sent");
    mMulti = curl_multi_init();
    runtime.AddSystem(*this, {FrameStep::Platform});
}

CurlHttp::~CurlHttp() {
    mRuntime.RemoveSystem(*this);
    while (!mTransfers.empty()) Abort(mTransfers.begin()->first);
    curl_multi_cleanup(mMulti);
}

Http::Id CurlHttp::Send(HttpRequest request, OnAnswer onAnswer) {
    const Id id = ++mLastId;
    auto transfer = std::make_unique<Transfer>(id, std::move(request), std::move(onAnswer));
    curl_multi_add_handle(mMulti, transfer->easy);
    mTransfers.emplace(id, std::move(transfer));
    return id;
}

void CurlHttp::Abort(Id id) {
    const auto found = mTransfers.find(id);
    if (found == mTransfers.end()) return;
    curl_multi_remove_handle(mMulti, found->second->easy);
    mTransfers.erase(found);
}

HttpProgress CurlHttp::Progress(Id id) const {
    const auto found = mTransfers.find(id);
    if (found == mTransfers.end()) return {};
    return {found->second->answer.body.size(), found->second->AnnouncedSize()};
}

bool CurlHttp::IsOnline() const {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return true;  // a device that doesn't tell: whoever asks will see
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> owner(first, &freeifaddrs);
    for (const ifaddrs* each = first; each; each = each->ifa_next) {
        constexpr unsigned kWorks = IFF_UP | IFF_RUNNING;
        if (each->ifa_addr && (each->ifa_flags & (kWorks | IFF_LOOPBACK)) == kWorks) return true;
    }
    return false;
}

void CurlHttp::RunStep(FrameStep) {
    if (mTransfers.empty()) return;
    int running = 0;
    curl_multi_perform(mMulti, &running);
    int result = CURLE_OK;
    while (Transfer* ended = FindEnded(result)) {
        curl_multi_remove_handle(mMulti, ended->easy);
        const std::unique_ptr<Transfer> transfer = std::move(mTransfers.extract(ended->id).mapped());
        transfer->onAnswer(transfer->TakeAnswer(static_cast<CURLcode>(result)));
    }
}

// Answers may send and abort others, so they are asked for one by one.
CurlHttp::Transfer* CurlHttp::FindEnded(int& result) {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(mMulti, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        result = message->data.result;
        Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        return transfer;
    }
    return nullptr;
}

}  // namespace engine
