using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>Opens the team menu beside the running game. The button is visible from the start if there are several teams.</summary>
public sealed class SelectTeamButton : Component
{
    /// <summary>Hidden in the template.</summary>
    public required SceneObject ButtonObject { get; set; }

    public required TeamMenu TeamMenuTemplate { get; set; }

    /// <summary>Called when the button is pressed.</summary>
    public void ShowTeamMenu() => FindAbove<IUIStack>()?.Push(TeamMenuTemplate.Object.Copy(),
        UIPushOption.HideAll | UIPushOption.InvisibleBlocker, null, UIGroupFlags.Default);

    protected override void Start()
    {
        if (QBGameControllerBase.Game.TeamManager.TeamCount > 1)
            ButtonObject.SetActive(true);
    }
}

/// <summary>Stretches the buttons of up to four teams to fill their column on any screen.</summary>
public sealed class TeamMenuLayoutFitter : Component
{
    const int MaxTeams = 4;

    /// <summary>The screen height that the column's spacing was designed for.</summary>
    const float UsualHeight = 1440;

    protected override void Start()
    {
        Interface.Rebuild();
        float height = Rect.Height / MaxTeams;
        Get<VerticalLayout>()!.Spacing *= Screen.Height / UsualHeight;
        foreach (var button in Object.Children)
            button.Rect.Height = button.Rect.MinHeight = height;
        Interface.Rebuild();
    }
}
