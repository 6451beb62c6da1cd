using Pavuro.Client.Session;

namespace Pavuro.Client.ThemeScreens;

/// <summary>Lets the owner of a world select, buy and customize its theme.</summary>
public sealed class ThemeScreensModule : GameModule
{
    /// <summary>Raised when the server has sent the available themes.</summary>
    public event Action<ThemeData[]>? Offered;

    public override void Register(MessageDispatcher messages) =>
        messages.OnAnswer<GetThemesData, ThemesAnswer>(answer => Offered?.Invoke(answer.IsDone ? answer.Values.Themes : []));
}
