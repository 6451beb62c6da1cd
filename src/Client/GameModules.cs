/*
 * Builds the list of modules that make up the game client. The position in the array is the only
 * place where the call order is set, so moving an entry changes both when a module is called and
 * which others it may use.
 */
using Pavuro.Client.Accessories;
using Pavuro.Client.Ads;
using Pavuro.Client.AvatarEditor;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Goals;
using Pavuro.Client.Hints;
using Pavuro.Client.Inventory;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Npcs;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Physics;
using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.SocialScreens;
using Pavuro.Client.Themes;
using Pavuro.Client.ThemeScreens;
using Pavuro.Client.TouchControls;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;

namespace Pavuro.Client;

/// <summary>
/// The modules of the game, in the order in which they are called. Each can only use the session and the modules before it, which the build
/// enforces.
/// </summary>
public static class GameModules
{
    /// <summary>
    /// Each call creates new module instances. A new module goes below all modules it uses and
    /// above those that use it. For example, the collectable item in the Goals namespace uses
    /// Roles, Avatars, Logic and Items, so GoalsModule has to stay below those four modules.
    /// UIModule comes first and can therefore use none of the others.
    /// </summary>
    public static GameModule[] Create() =>
    [
        new UIModule(),
        new WorldModule(),
        new PhysicsModule(),
        new ProgressionModule(),
        new SocialModule(),
        new AccessoriesModule(),
        new OnboardingModule(),
        new AdsModule(),
        new RolesModule(),
        new ThemesModule(),
        new GameModesModule(),
        new CamerasModule(),
        new AvatarsModule(),
        new LogicModule(),
        new ItemsModule(),
        new VehiclesModule(),
        new NpcsModule(),
        new GoalsModule(),
        new InventoryModule(),
        new FlowModule(),
        new RoleScreensModule(),
        new TouchControlsModule(),
        new EditorModule(),
        new SocialScreensModule(),
        new ProgressionScreensModule(),
        new AvatarEditorModule(),
        new ThemeScreensModule(),
        new HintsModule(),
    ];
}
