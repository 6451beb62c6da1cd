using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>Another way to the teams, beside the game that goes on: where there are several it is there from the start and stays.</summary>
public sealed class SelectTeamButton : Component
{
    /// <summary>Hidden in the template.</summary>
    public required SceneObject ButtonObject { get; set; }

    public required TeamMenu TeamMenuTemplate { get; set; }

    /// <summary>The button was pressed.</summary>
    public void ShowTeamMenu() => FindAbove<IUIStack>()?.Push(TeamMenuTemplate.Object.Copy(),
        UIPushOption.HideAll | UIPushOption.InvisibleBlocker, null, UIGroupFlags.Default);

    protected override void Start()
    {
        if (QBGameControllerBase.Game.TeamManager.TeamCount > 1)
            ButtonObject.SetActive(true);
    }
}

/// <summary>Makes the buttons of up to four teams so high that they fill the column on which it sits, whatever the screen.</summary>
public sealed class TeamMenuLayoutFitter : Component
{
    const int MostTeams = 4;

    /// <summary>The screen for which the column's spacing is meant.</summary>
    const float UsualHeight = 1440;

    protected override void Start()
    {
        Interface.Rebuild();
        float height = Rect.Height / MostTeams;
        Get<VerticalLayout>()!.Spacing *= Screen.Height / UsualHeight;
        foreach (var button in Object.Children)
            button.Rect.Height = button.Rect.MinHeight = height;
        Interface.Rebuild();
    }
}
