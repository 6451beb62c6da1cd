using System.Globalization;

namespace Pavuro.Foundation;

/// <summary>Receives statistics.</summary>
public interface IStatisticsClient
{
    void PostCount(string name, int count);

    void PostValue(string name, float value);
}

/// <summary>Saves statistics on this machine, one line each: time, name, number.</summary>
public sealed class StatisticsFile : IStatisticsClient
{
    const long MaxFileSize = 1 << 20;

    public static string Path => System.IO.Path.Combine(Folders.Settings, "statistics.txt");

    public void PostCount(string name, int count) => Write(name, "+" + count.ToString(CultureInfo.InvariantCulture));

    public void PostValue(string name, float value) => Write(name, value.ToString(CultureInfo.InvariantCulture));

    static void Write(string name, string number)
    {
        Directory.CreateDirectory(Folders.Settings);
        if (File.Exists(Path) && new FileInfo(Path).Length > MaxFileSize)
            File.Move(Path, Path + ".old", overwrite: true);
        File.AppendAllText(Path, $"{DateTime.UtcNow.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture)} {name} {number}\n");
    }
}

/// <summary>
/// Sends statistics to the service, each as a form with account, name and number. Doesn't use the request queue, so that responses never
/// delay the game's own requests or quitting.
/// </summary>
public sealed class StatisticsService(string address, string account) : IStatisticsClient
{
    public void PostCount(string name, int count) => Post(name, "count", count.ToString(CultureInfo.InvariantCulture));

    public void PostValue(string name, float value) => Post(name, "value", value.ToString(CultureInfo.InvariantCulture));

    void Post(string name, string kind, string number)
    {
        var form = new WebForm();
        form.Add("account", account);
        form.Add("name", name);
        form.Add(kind, number);
        WebRequest.Post(address, form).Send();
    }
}
