using System.Globalization;

namespace Pavuro.Foundation;

/// <summary>
/// Sends statistics to the service, each as a form with the account, the name and the number. Nobody waits for its answers: neither the
/// requests that the game needs, nor a player who quits.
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
