/*
 * Lists the game's areas in one place. The position in the array matters: an area has to come
 * after those that it builds on, so a new one can't simply be added at the end or sorted by name.
 */
using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Cosmetics;
using Pavuro.Client.Editor;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Goals;
using Pavuro.Client.Inventory;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.Themes;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;

namespace Pavuro.Client;

/// <summary>The areas of the game. Each is called after those that it builds on.</summary>
public static class Areas
{
    /// <summary>
    /// Makes new areas on every call, which share no instance state with earlier ones, so keep the
    /// array to reach the same areas again.
    /// </summary>
    public static GameArea[] Create() =>
    [
        new WorldArea(),
        new LogicArea(),
        new AvatarArea(),
        new CamerasArea(),
        new SpawnRolesArea(),
        new ThemesArea(),
        new GameModesArea(),
        new ItemsArea(),
        new GoalsArea(),
        new VehiclesArea(),
        new InventoryArea(),
        new CosmeticsArea(),
        new ProgressionArea(),
        new OnboardingArea(),
        new SocialArea(),
        new EditorArea(),
        new UIArea(),
        new FlowArea(),
    ];
}
