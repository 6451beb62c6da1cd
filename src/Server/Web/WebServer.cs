using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.FileProviders;
using Microsoft.Extensions.Hosting;

namespace Pavuro.Server;

/// <summary>The server's HTTP side: the services of all modules, and the streamed files under "files/".</summary>
sealed class WebServer : IDisposable
{
    /// <summary>
    /// For responses that use much memory until they are read. Each address gets a few at a time, and the next when it has read one.
    /// </summary>
    public const string FewAtOnce = "few at once";

    const int AtOnce = 4;

    static readonly IWebEndpoints[] services =
        [new SessionEndpoints(), new LevelEndpoints(), new RewardEndpoints(), new AccessoryEndpoints(), new ProfileEndpoints()];

    readonly WebApplication application;

    /// <summary>Takes long, but doesn't use the server yet, so it can run in parallel.</summary>
    public WebServer(GameServer server, ServerOptions options, int port)
    {
        // The other builders read settings from the current folder, which can belong to another program, and watch everything below it.
        var builder = WebApplication.CreateEmptyBuilder(new() { ContentRootPath = AppContext.BaseDirectory });
        builder.WebHost.UseKestrelCore();
        builder.Services.AddRoutingCore();
        builder.Services.AddSingleton<IHostLifetime, GuestLifetime>();
        builder.WebHost.ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(options.Address, port, listen => listen.Use(new ConnectionLimiter().Admit));
            kestrel.Limits.MaxRequestBodySize = 100_000;
            // Stops reading requests from clients that don't read the responses.
            kestrel.Limits.MaxRequestBufferSize = 50_000;
            kestrel.Limits.MaxConcurrentConnections = 5000;
            // Idle clients make room for others.
            kestrel.Limits.RequestHeadersTimeout = TimeSpan.FromSeconds(10);
            kestrel.Limits.KeepAliveTimeout = TimeSpan.FromSeconds(20);
            // So do clients that don't read. Eight friends who download from a home connection at once get about 4 kB/s for each file.
            kestrel.Limits.MinResponseDataRate = new(bytesPerSecond: 2_000, gracePeriod: TimeSpan.FromSeconds(5));
        });
        builder.Services.AddRateLimiter(limits => limits.AddPolicy(FewAtOnce, request => RateLimitPartition.GetConcurrencyLimiter(
            request.Connection.RemoteIpAddress, _ => new() { PermitLimit = AtOnce, QueueLimit = ConnectionLimiter.MaxPerAddress })));
        application = builder.Build();
        application.UseRateLimiter();
        IFileProvider streamed = new EmbeddedFileProvider(typeof(WebServer).Assembly, "Streamed");
        if (options.StreamedFiles != null)
            streamed = new CompositeFileProvider(new PhysicalFileProvider(Path.GetFullPath(options.StreamedFiles)), streamed);
        // On a home connection, it would take minutes to send all sounds to several friends, and their games would lag meanwhile.
        application.Use((context, next) =>
        {
            if (!HasSameFile(context.Request))
                return next(context);
            context.Response.StatusCode = StatusCodes.Status304NotModified;
            return Task.CompletedTask;
        });
        application.UseStaticFiles(
            new StaticFileOptions { FileProvider = streamed, RequestPath = IncludedFiles.Folder, ServeUnknownFileTypes = true });
        foreach (var service in services)
            service.Map(application, server);

        // Files of the host's own folder have a physical path.
        bool HasSameFile(HttpRequest request) => request.Headers.IfNoneMatch is [{ } tag]
            && request.Path.StartsWithSegments(IncludedFiles.Folder, out var file)
            && streamed.GetFileInfo(file) is { Exists: true, PhysicalPath: null } && tag == IncludedFiles.TagOf(file);
    }

    public int Port { get; private set; }

    /// <summary>Starts accepting requests.</summary>
    public WebServer Open()
    {
        application.Start();
        string address = application.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();
        Port = new Uri(address).Port;
        return this;
    }

    public void Dispose()
    {
        // Clients may keep their connections open forever.
        using (var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(1)))
            application.StopAsync(timeout.Token).GetAwaiter().GetResult();
        ((IDisposable)application).Dispose();
    }

    /// <summary>
    /// The program itself handles signals such as Ctrl+C. The web library would only end itself, and keep the signal from all other
    /// handlers.
    /// </summary>
    sealed class GuestLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}
