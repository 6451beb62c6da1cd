/*
 * Lets scripts pick and inspect the spawn roles that are offered to the local player's team.
 * Register hooks a step, a condition and values into StageSteps, and the values are computed anew
 * at each query. The step sends a request and then waits until either an event confirms it or a
 * callback refuses it. Menu places count from 1 in scripts and output, but from 0 in the list.
 */
using System.Collections;
using System.Globalization;
using Pavuro.Client.Avatars;
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>Script steps for the classes of a world.</summary>
static class RoleSteps
{
    static QBLocalPlayer Player => QBGameControllerBase.LocalPlayer;

    /// <summary>In the order of the menu.</summary>
    static List<SpawnRole> Offer => SpawnRole.Of(Player.Team);

    internal static void Register()
    {
        StageSteps.Register("role", (_, words) => Become(words.Word(1)));
        StageSteps.Conditions["role"] = static () => Player.WoId != Player.DefaultSpawnRoleId;
        StageSteps.Values["role"] = () =>
        {
            // An avatar with a SpawnId of 0 or more is looked up by that id, anything else by the
            // player's own WoId. If the offer has no such id, FindIndex gives -1.
            int spawner = QBGameControllerBase.WOCM.GetWorldObjectClient(Player.WoId) is QBAvatarLocal { SpawnId: >= 0 and var id }
                ? id
                : Player.WoId;
            int place = Offer.FindIndex(role => role.Id == spawner);
            return place < 0 ? "none of these" : Describe(place, Offer[place]);
        };
        StageSteps.Values["roles"] = () => string.Join("; ", Offer.Select((role, place) => Describe(place, role)));
        // All avatars in the world, visible or not.
        StageSteps.Values["figures"] =
            () =>
                $"{QBGameControllerBase.WOCM.WorldObjects.Values.Count(wo => wo.WorldObjectType == WorldObjectType.PlayModeAvatar && wo.OwnerActorNr > 0)}";
    }

    static string Describe(int place, SpawnRole role) => role.Skills is { Children.Values: var skills } && skills.Any()
        ? $"{place + 1}: {string.Join(", ", skills.OfType<PavuroSettingValueWrapperBase>().Select(skill => FormattableString.Invariant($"{skill.Key} {skill.PavuroSetting.Value}")))}" : $"{place + 1}: as everybody";

    // role 2: the second in the menu; role SuperSpeed: the first with that skill.
    static IEnumerator Become(string wish)
    {
        // A number is tried first: 2 takes index 1, while 0 or a number past the end gives null
        // and so the exception below.
        var role = int.TryParse(wish, CultureInfo.InvariantCulture, out int place)
            ? Offer.ElementAtOrDefault(place - 1)
            : Offer.Find(role => role.Skills?.Children.ContainsKey(wish) == true);
        if (role is null)
            throw new StageException($"there is no class {wish} here.");
        bool isDone = false, isRefused = false;
        var roles = Player.SpawnRolesManager;
        // Subscribed before the request goes out, so that an early answer isn't missed.
        roles.OnSpawnRoleActivated += OnActivated;
        // The wanted role is already active, so no request is sent and the wait has its result
        // from the start.
        if (role.IsUsual && role.Id == Player.WoId)
            isDone = true;
        else if (role.IsUsual)
            Player.SetActiveSpawnRole(role.Id);
        else
            Player.CreateSpawnRole(role.Id, () => isRefused = true);
        yield return StageSteps.WaitFor(() => isDone || isRefused, "the server doesn't answer.");
        roles.OnSpawnRoleActivated -= OnActivated;
        if (isRefused)
            throw new StageException($"the server rejected class {wish}.");

        void OnActivated(int avatar) => isDone = true;
    }
}
