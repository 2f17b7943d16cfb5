#include "engine/net/http_transfers.h"

#include "engine/base/text.h"

#include <curl/curl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <openssl/ssl.h>
#include <sys/socket.h>

#include <atomic>
#include <map>
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

namespace Lib::Engine
{
namespace
{

template <auto Free>
using FreedBy = decltype([](auto* handle) { Free(handle); });

bool IsForLoopback(const std::string& address)
{
    std::unique_ptr<CURLU, FreedBy<curl_url_cleanup>> url(curl_url());
    char* part = nullptr;
    if (curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0) || curl_url_get(url.get(), CURLUPART_HOST, &part, 0))
        return false;
    auto host = ToLower(part);
    curl_free(part);
    return host == "localhost" || host == "[::1]" ||
           (host.starts_with("127.") && host.find_first_not_of("0123456789.") == std::string::npos);
}

bool BreaksLine(const HttpHeader& header)
{
    return (header.Name + header.Value).find_first_of("\r\n") != std::string::npos;
}

// Those that have answered, by their local ports. The library may have closed some since.
using Sockets = std::map<long, curl_socket_t>;

class Transfer
{
public:
    Transfer(HttpRequest request, Sockets& sockets) : _request(std::move(request)), _sockets(sockets)
    {
        Set(CURLOPT_URL, _request.Url.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_FOLLOWLOCATION, static_cast<long>(_request.RedirectLimit > 0));
        Set(CURLOPT_MAXREDIRS, static_cast<long>(_request.RedirectLimit));
        Set(CURLOPT_PATH_AS_IS, 1L);
        if (IsForLoopback(_request.Url))
            Set(CURLOPT_PROXY, "");

        Set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(_request.ConnectSeconds * 1000));
        Set(CURLOPT_TIMEOUT_MS, static_cast<long>(_request.TotalSeconds * 1000));
        Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        Set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(_request.SilentSeconds));
        Set(CURLOPT_NOSIGNAL, 1L);

        // else the end of a transfer waits for a name server that does not answer
        Set(CURLOPT_QUICK_EXIT, 1L);

        Set(CURLOPT_ERRORBUFFER, _failure);
        Set(CURLOPT_WRITEFUNCTION, &Transfer::OnBody);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_PREREQFUNCTION, &Transfer::OnConnected);
        Set(CURLOPT_PREREQDATA, this);
        SetTrust();
        SetMethod();
        SetHeaders();
    }

    CURL* Handle() const { return _handle.get(); }

    std::shared_ptr<IHttpStream> Stream() const { return _request.Stream; }

    // The kept connection that it got was spoilt, and nothing has left. Then the next one is new.
    bool MustBeginAnew()
    {
        Set(CURLOPT_FRESH_CONNECT, 1L);
        return std::exchange(_isConnectionSpoilt, false);
    }

    HttpResult Result(CURLcode code)
    {
        // an answer without a body has not begun yet
        if (code == CURLE_OK && _request.Stream && !BeginStream())
            code = CURLE_WRITE_ERROR;
        // later versions tell their answers apart
        if (code == CURLE_OK && Info<long>(CURLINFO_HTTP_VERSION) < CURL_HTTP_VERSION_2_0)
            _sockets[Info<long>(CURLINFO_LOCAL_PORT)] = Info<curl_socket_t>(CURLINFO_ACTIVESOCKET);

        if (code == CURLE_OK || _isTooLarge)
            return {.State = HttpRequestState::Finished,
                    .Response = TakeResponse(),
                    .IsTooLarge = _isTooLarge,
                    .WasResent = _departures > 1};
        const bool hasLeft = _departures > 0;
        if (code == CURLE_OPERATION_TIMEDOUT)
            return {.State = hasLeft ? HttpRequestState::TimedOut : HttpRequestState::ConnectionTimedOut,
                    .HasLeft = hasLeft};
        return {.State = HttpRequestState::Error,
                .HasLeft = hasLeft,
                .Failure = *_failure ? _failure : curl_easy_strerror(code)};
    }

private:
    void Set(CURLoption option, auto value) { curl_easy_setopt(Handle(), option, value); }

    template <class T>
    T Info(CURLINFO info) const
    {
        T value{};
        curl_easy_getinfo(Handle(), info, &value);
        return value;
    }

    void SetTrust()
    {
        if (auto* issuers = std::getenv("SSL_CERT_FILE"); issuers && *issuers)
            Set(CURLOPT_CAINFO, issuers);
        if (!_request.AcceptsCertificate)
            return;

        // nobody else may inherit what it has accepted, nor it what others have
        Set(CURLOPT_FRESH_CONNECT, 1L);
        Set(CURLOPT_FORBID_REUSE, 1L);
        Set(CURLOPT_SSL_SESSIONID_CACHE, 0L);
        Set(CURLOPT_SSL_CTX_DATA, this);
        Set(
            CURLOPT_SSL_CTX_FUNCTION, +[](CURL*, void* context, void* transfer) {
                SSL_CTX_set_cert_verify_callback(static_cast<SSL_CTX*>(context), &Transfer::OnCertificate, transfer);
                return CURLE_OK;
            });
    }

    static int OnCertificate(X509_STORE_CTX* chain, void* transfer)
    {
        auto* certificate = X509_STORE_CTX_get0_cert(chain);
        std::vector<std::uint8_t> bytes(static_cast<std::size_t>(std::max(i2d_X509(certificate, nullptr), 0)));
        auto* end = bytes.data();
        const bool isAccepted = !bytes.empty() && i2d_X509(certificate, &end) > 0 &&
                                static_cast<Transfer*>(transfer)->_request.AcceptsCertificate(bytes);
        X509_STORE_CTX_set_error(chain, isAccepted ? X509_V_OK : X509_V_ERR_CERT_REJECTED);
        return isAccepted;
    }

    void SetMethod()
    {
        Set(CURLOPT_CUSTOMREQUEST, HttpMethodName(_request.Method).data());
        if (_request.Method == HttpMethod::Head)
            Set(CURLOPT_NOBODY, 1L);
        if (CarriesBody(_request.Method))
        {
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(_request.Body.size()));
            Set(CURLOPT_POSTFIELDS, _request.Body.data());
        }
    }

    // To the library "Name:" means "leave yours out", and "Name;" an empty value.
    void SetHeaders()
    {
        auto add = [&](const std::string& line) {
            _headers.reset(curl_slist_append(_headers.release(), line.c_str()));
        };
        for (auto& header : _request.Headers)
            add(header.Value.empty() ? header.Name + ";" : header.Name + ": " + header.Value);
        for (std::string unasked : {"Expect", "Content-Type", "Accept"})
            if (!FindHeader(_request.Headers, unasked))
                add(unasked + ":");
        Set(CURLOPT_HTTPHEADER, _headers.get());
    }

    HttpResponse TakeResponse()
    {
        HttpResponse response{.Status = static_cast<int>(Info<long>(CURLINFO_RESPONSE_CODE)),
                              .Body = _isTooLarge ? "" : std::move(_body)};
        for (curl_header* header = nullptr; (header = curl_easy_nextheader(Handle(), CURLH_HEADER, -1, header));)
            response.Headers.push_back({header->name, header->value});
        return response;
    }

    bool BeginStream() { return std::exchange(_hasBegunStream, true) || _request.Stream->Begin(TakeResponse()); }

    static std::size_t OnBody(char* bytes, std::size_t, std::size_t count, void* self)
    {
        auto& transfer = *static_cast<Transfer*>(self);
        if (auto& stream = transfer._request.Stream)
            return transfer.BeginStream() && stream->Take({bytes, count}) ? count : CURL_WRITEFUNC_ERROR;

        transfer._isTooLarge = transfer._body.size() + count > HttpResult::LargestBody;
        if (transfer._isTooLarge)
            return CURL_WRITEFUNC_ERROR;
        transfer._body.append(bytes, count);
        return count;
    }

    // just before the request leaves
    static int OnConnected(void* self, char*, char*, int, int localPort)
    {
        auto& transfer = *static_cast<Transfer*>(self);
        const auto kept = transfer._sockets.find(localPort);
        if (transfer.Info<long>(CURLINFO_NUM_CONNECTS) == 0 && kept != transfer._sockets.end())
        {
            GiveUpWhenDead(kept->second);
            transfer._isConnectionSpoilt = HasUnread(kept->second);
        }
        if (transfer._isConnectionSpoilt)
            return CURL_PREREQFUNC_ABORT;
        ++transfer._departures;
        return CURL_PREREQFUNC_OK;
    }

    // After a change of networks nobody confirms what is sent on a kept connection. The library then takes a new one.
    static void GiveUpWhenDead(curl_socket_t kept)
    {
        constexpr unsigned milliseconds = 4000;
        setsockopt(kept, IPPROTO_TCP, TCP_USER_TIMEOUT, &milliseconds, sizeof milliseconds);
    }

    // What waits before anything is asked, as the copy of an earlier answer, would be taken for the next one. Later
    // versions of the library look for it themselves.
    static bool HasUnread(curl_socket_t kept)
    {
        char first;
        return recv(kept, &first, 1, MSG_PEEK | MSG_DONTWAIT) > 0;
    }

    HttpRequest _request;
    Sockets& _sockets;
    std::string _body;
    char _failure[CURL_ERROR_SIZE] = "";
    int _departures = 0;
    bool _isConnectionSpoilt = false;
    bool _hasBegunStream = false;
    bool _isTooLarge = false;
    std::unique_ptr<curl_slist, FreedBy<curl_slist_free_all>> _headers;
    std::unique_ptr<CURL, FreedBy<curl_easy_cleanup>> _handle{curl_easy_init()};
};

}

class HttpTransfers::Worker
{
public:
    struct Order
    {
        std::uint64_t Number;
        std::optional<HttpRequest> Request; // none: abort
    };

    explicit Worker(Ended ended) : _ended(std::move(ended))
    {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        _connections.reset(curl_multi_init());
        _thread = std::thread([this] { Run(); });
    }

    ~Worker()
    {
        Stop();
        for (auto& [number, transfer] : _transfers)
            curl_multi_remove_handle(_connections.get(), transfer.Handle());
    }

    void Stop()
    {
        if (_isEnding.exchange(true))
            return;
        curl_multi_wakeup(_connections.get());
        _thread.join();
    }

    void Give(Order order)
    {
        {
            std::lock_guard lock(_lock);
            _orders.push_back(std::move(order));
        }
        curl_multi_wakeup(_connections.get());
    }

private:
    using Transfers = std::map<std::uint64_t, Transfer>;

    void Run()
    {
        constexpr int longestSleep = 3'600'000; // the library shortens it when a timer of its own is due
        while (!_isEnding)
        {
            for (auto& order : TakeOrders())
                order.Request ? Start(order.Number, std::move(*order.Request)) : Abort(order.Number);

            int running = 0;
            curl_multi_perform(_connections.get(), &running);
            ReportEnded();
            curl_multi_poll(_connections.get(), nullptr, 0, longestSleep, nullptr);
        }
    }

    std::vector<Order> TakeOrders()
    {
        std::lock_guard lock(_lock);
        return std::exchange(_orders, {});
    }

    void Start(std::uint64_t number, HttpRequest request)
    {
        // a value from outside, as a token, must not add headers of its own
        if (std::ranges::any_of(request.Headers, BreaksLine))
            return Report(number, request.Stream, {.Failure = "A header holds a line break"});

        auto transfer = _transfers.try_emplace(number, std::move(request), _sockets).first;
        Begin(transfer);
    }

    void Begin(Transfers::iterator transfer)
    {
        if (auto refusal = curl_multi_add_handle(_connections.get(), transfer->second.Handle()))
            End(transfer, {.Failure = curl_multi_strerror(refusal)});
    }

    void Abort(std::uint64_t number)
    {
        if (auto transfer = _transfers.find(number); transfer != _transfers.end())
            End(transfer, {.State = HttpRequestState::Aborted});
    }

    void ReportEnded()
    {
        int left = 0;
        while (auto* news = curl_multi_info_read(_connections.get(), &left))
        {
            auto transfer =
                std::ranges::find(_transfers, news->easy_handle, [](auto& entry) { return entry.second.Handle(); });
            if (!transfer->second.MustBeginAnew())
            {
                End(transfer, transfer->second.Result(news->data.result));
                continue;
            }
            curl_multi_remove_handle(_connections.get(), transfer->second.Handle());
            Begin(transfer);
        }
    }

    void End(Transfers::iterator transfer, HttpResult result)
    {
        auto number = transfer->first;
        auto stream = transfer->second.Stream();
        curl_multi_remove_handle(_connections.get(), transfer->second.Handle());
        _transfers.erase(transfer);
        Report(number, stream, std::move(result));
    }

    void Report(std::uint64_t number, const std::shared_ptr<IHttpStream>& stream, HttpResult result)
    {
        if (stream)
            stream->End(result);
        _ended(number, std::move(result));
    }

    Ended _ended;
    std::unique_ptr<CURLM, FreedBy<curl_multi_cleanup>> _connections;
    Sockets _sockets;
    Transfers _transfers;

    std::mutex _lock;
    std::vector<Order> _orders;
    std::atomic<bool> _isEnding = false;
    std::thread _thread;
};

HttpTransfers::HttpTransfers(Ended ended) : _worker(std::make_unique<Worker>(std::move(ended))) {}

HttpTransfers::~HttpTransfers() = default;

void HttpTransfers::Start(std::uint64_t number, HttpRequest request) { _worker->Give({number, std::move(request)}); }

void HttpTransfers::Stop() { _worker->Stop(); }

void HttpTransfers::Abort(std::uint64_t number) { _worker->Give({number, std::nullopt}); }

}
