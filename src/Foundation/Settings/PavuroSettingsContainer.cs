using System.Globalization;
using System.Reflection;

namespace Pavuro.Foundation;

/// <summary>Settings that are fixed at build time, such as version and origin.</summary>
public sealed class PavuroSettingsContainer
{
    static readonly Assembly program = Assembly.GetEntryAssembly() ?? typeof(PavuroSettingsContainer).Assembly;

    /// <summary>The date and time components that are packed into the version of streamed files, each with its number of bits.</summary>
    static readonly (Func<DateTime, int> Of, int Bits)[] crunchedTime =
    [
        (time => time.Year - 2017, 6), (time => time.Month, 4), (time => time.Day, 5), (time => time.Hour, 5), (time => time.Minute, 6),
        (time => time.Second, 6),
    ];

    [OutlivesSessions("Doesn't change while the program runs.")]
    public static PavuroSettingsContainer Current { get; set; } = new();

    /// <summary>Shown by debug builds only.</summary>
    public static string PackageIdentifier => program.GetName().Name!;

    /// <summary>Whether to show the developers' login.</summary>
    public bool ShowDebugLogin { get; init; }

    /// <summary>Six digits: one for the major, two for the minor, three for the micro version.</summary>
    public string VersionText { get; init; } = "100000";

    public int VersionBuild { get; init; } = 1;

    public string ReleaseName { get; init; } = "Pavuro";

    /// <summary>Unique for each build.</summary>
    public string VersionGuid { get; init; } = program.ManifestModule.ModuleVersionId.ToString("N");

    /// <summary>The commit from which the client was built.</summary>
    public string BranchName { get; init; } =
        program.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion.Split('+') is [_, var commit]
            ? commit
            : "";

    // Assemblies in a single-file program have no file of their own. The first argument is the program itself.
    public string BuildTime { get; init; } = File.Exists(Environment.GetCommandLineArgs()[0])
        ? File.GetLastWriteTimeUtc(Environment.GetCommandLineArgs()[0]).ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture)
        : "";

    /// <summary>The installation of the game for which the client was built.</summary>
    public string RegionTag { get; init; } =
        program.GetCustomAttributes<AssemblyMetadataAttribute>().FirstOrDefault(static data => data.Key == "Region")?.Value ?? "local";

    /// <summary>Streamed files stay cached on this machine until this changes.</summary>
    public int StreamingAssetVersion { get; private set; } = 1;

    public int VersionMajor => Part(0, 1);

    public int VersionMinor => Part(1, 2);

    public int VersionMicro => Part(3, 3);

    public int VersionCode => Part(0, VersionText.Length);

    public string VersionString => $"{VersionStringNoBuild}.{VersionBuild}";

    public string VersionStringNoBuild => $"{VersionMajor}.{VersionMinor}.{VersionMicro}";

    public int LocalDiscCacheAssetVersion => StreamingAssetVersion;

    /// <summary>The query string that is appended to the addresses of streamed files.</summary>
    public string UrlCacheAssetVersionArgument => $"?version={StreamingAssetVersion}";

    /// <summary>Adds the version of this build to the address of a streamed file, which can already have a query string.</summary>
    public string WithAssetVersion(string address) =>
        address + (address.Contains('?') ? UrlCacheAssetVersionArgument.Replace('?', '&') : UrlCacheAssetVersionArgument);

    public void SetStreamingAssetVersion(int version) => StreamingAssetVersion = version;

    /// <summary>From now on, all streamed files are downloaded again.</summary>
    public void InvalidateStreamingAssetsCache() => InvalidateStreamingAssetsCache(DateTime.UtcNow);

    internal void InvalidateStreamingAssetsCache(DateTime now)
    {
        int version = 0;
        foreach (var (of, bits) in crunchedTime)
            version = unchecked((version << bits) + of(now));
        StreamingAssetVersion = version;
    }

    int Part(int start, int length) => int.Parse(VersionText.AsSpan(start, length), NumberStyles.None, CultureInfo.InvariantCulture);
}
