using Pavuro.Client.Session;

namespace Pavuro.Client.Skies;

/// <summary>Where the owner of a world chooses its theme, buys and sets it.</summary>
public sealed class SkiesArea : GameArea
{
    /// <summary>The server has told which themes there are.</summary>
    public event Action<ThemeData[]>? Offered;

    public override void Register(ServerMessages messages) =>
        messages.OnAnswer<GetThemesData, ThemesAnswer>(answer => Offered?.Invoke(answer.IsDone ? answer.Values.Themes : []));
}
