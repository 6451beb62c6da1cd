/*
 * Gives stage scripts control over the local player's avatar: damage, modifiers, roles, respawning
 * and the direction of view. Register fills the tables of StageSteps with steps, values and
 * conditions, which look up the avatar when they run and not when they are registered. Place and
 * Put treat an avatar in a vehicle as one with it, and Face uses both to turn without moving.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Items;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>Script steps for the player's avatar.</summary>
static class AvatarSteps
{
    /// <summary>
    /// Looked up again at each use, because the player or the avatar may be missing or replaced
    /// between two steps. Inside this class a missing avatar is therefore a StageException and not
    /// null.
    /// </summary>
    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayerOrNull?.PlayAvatar ?? throw new StageException("there is no avatar.");

    internal static void Register()
    {
        StageSteps.Register("hurt", (_, words) => Hurt(words));
        StageSteps.Register("face", (_, words) => Face(words.Word(1)));
        StageSteps.Register("affect", (_, words) => Affect(words.Word(1)));
        StageSteps.Register("become", (_, words) => Become(words.Word(1)));
        StageSteps.Register("respawn", (_, _) => Respawn());
        StageSteps.Values["mode"] = () => Avatar.CurrentState.ToString();
        StageSteps.Values["modifiers"] =
            () => string.Join(", ", ((DataDictionary)Avatar.Modifiers.Value!).Keys.Select(key => key.TrimStart('_')));
        // The vehicle the avatar is in comes first; otherwise the nearest one outside a spawner is
        // described, or "none".
        StageSteps.Values["vehicle"] = () => Describe(Avatar.Group as QBVehicleBase ?? FindVehicle());
        StageSteps.Values["health"] = () => Avatar.Health.Value.ToString("0", CultureInfo.InvariantCulture);
        StageSteps.Conditions["dead"] = () => Avatar.IsInMode(SpawnRoleModeType.Dead);
        StageSteps.Conditions["seated"] = () => Avatar.IsSeated;
        StageSteps.Conditions["alive"] = () => Avatar.IsInMode(SpawnRoleModeType.Playing);
    }

    /// <summary>Position of the player's vehicle, or else of the avatar.</summary>
    internal static Vector3 Place => Avatar.Group is QBVehicleBase vehicle ? vehicle.WorldPosition : Avatar.WorldPosition;

    /// <summary>Moves the avatar, including its vehicle.</summary>
    internal static void Put(Vector3 place, Quaternion rotation)
    {
        // A vehicle needs a motor to be moved here. Without one, the avatar itself is moved below.
        if (Avatar.Group is QBVehicleBase vehicle && vehicle.SceneObject.Get<VehicleMotorBase>() is { } motor)
        {
            (vehicle.WorldPosition, vehicle.WorldRotation) = (place, rotation);
            // The reset comes after the move, so that the motor starts afresh from the new place.
            motor.Reset();
            return;
        }
        Avatar.SetTransform(place, rotation);
        Avatar.ResetView();
    }

    // hurt 30: damage as from lava; drivers only take it once their vehicle is destroyed. hurt 30 by One: damage as from that player's
    // sword.
    static IEnumerator Hurt(List<string> words)
    {
        // "hurt 30 by One" has four words, with the name at index 3. With fewer there is no
        // attacker, and the damage counts as environmental.
        var attacker = words.Count > 3 ? FindPlayer(words[3]) : null;
        QBInteractableBase target = Avatar.Group?.SceneObject.Get<VehicleInteractable>() is { } vehicle
            ? vehicle
            : Avatar.InteractableLocal;
        target.TakeDamage(words.Number(1), attacker, attacker is null ? PlayerKilledByType.Environmental : PlayerKilledByType.Sword);
        yield return null;
    }

    // become player | become builder: as a builder who playtests the world.
    static IEnumerator Become(string role)
    {
        var self = QBGameControllerBase.LocalPlayer as QBLocalPlayerBuilder ?? throw new StageException("the player isn't a builder.");
        // Every word other than "player" selects the builder's role.
        int avatar = role == "player" ? self.DefaultSpawnRoleId : self.BuildModeSpawnRoleId;
        self.SetActiveSpawnRole(avatar);
        // This method isn't an iterator itself: the role is requested as soon as it is called, and
        // the returned iterator only waits until the mediator shows the new one.
        return StageSteps.WaitFor(() => self.SpawnRoleDataMediator.WoId.Value == avatar, "the server doesn't answer.");
    }

    // affect Poison: as a material, a weapon or an item would.
    static IEnumerator Affect(string type)
    {
        // Upper and lower case matter: "Poison" is found, "poison" isn't.
        if (!Enum.TryParse(type, out AvatarModifierPackageType modifier))
            throw new StageException($"unknown modifier {type}.");
        Avatar.InteractableLocal.AddModifier(modifier, -1);
        yield return null;
    }

    /// <summary>The nearest vehicle that can be driven.</summary>
    static QBVehicleBase? FindVehicle() => QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBVehicleBase>()
        .Where(vehicle => !vehicle.IsInSpawner)
        .MinBy(vehicle => Vector3.Distance(vehicle.WorldPosition, Avatar.WorldPosition));

    /// <summary>Driver, position, speed in km/h, health and weapons of a vehicle.</summary>
    static string Describe(QBVehicleBase? vehicle)
    {
        if (vehicle is null)
            return "none";
        string weapon = vehicle.SceneObject.Get<VehiclePickupOwner>()?.CurrentItem.OrNull() is { } item
            ? $", {item.Type} with {item.Quantity}"
            : "";
        string driver = vehicle.Children.OfType<QBAvatar>().FirstOrDefault() is { } avatar
            ? $"of actor {avatar.OwnerActorNr}"
            : "left alone";
        // The factor 3.6 turns metres per second into km/h: 10 becomes 36. The invariant culture
        // keeps the text the same on every machine.
        return FormattableString.Invariant(
            $"{vehicle.WorldObjectType} {driver} at {vehicle.WorldPosition:0}, {vehicle.Visualization.Velocity.Length() * 3.6f:0} km/h, health {vehicle.Health.Value:0}{weapon}");
    }

    /// <summary>
    /// The name must match exactly, including case. The first match counts if several players share
    /// it.
    /// </summary>
    static QBPlayer FindPlayer(string name) =>
        QBGameControllerBase.Game.Players.FirstOrDefault(player => player.Name == name)
        ?? throw new StageException($"{name} isn't here.");

    /// <summary>Does the same as the respawn key.</summary>
    static IEnumerator Respawn()
    {
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.KillSelf();
        yield return null;
    }

    // face One: looks at that player.
    static IEnumerator Face(string name)
    {
        var registry = QBGameControllerBase.WOCM;
        // A name is first tried as a type of world object, for which the nearest one is chosen,
        // and only then as a player. A player whose name equals such a type can't be reached this
        // way.
        var seen = (Enum.TryParse<WorldObjectType>(name, out var kind)
            ? registry.GetWorldObjectsByType(kind).MinBy(wo => Vector3.Distance(wo.GetTargetPosition(), Avatar.WorldPosition))
            : registry.GetWorldObjectClient(FindPlayer(name).WoId)) ?? throw new StageException($"{name} isn't visible.");
        // Without the height difference, the avatar turns about the vertical axis and stays
        // upright.
        var way = (seen.GetTargetPosition() - Avatar.WorldPosition) with { Y = 0 };
        Put(Place, Rotations.Look(Vectors.Normalize(way)));
        // Lets the turn take effect before LookAt reads the angles of the camera.
        yield return null;
        // NPCs float.
        if (seen is not QBAvatar)
            yield return LookAt(seen);
    }

    internal static IEnumerator LookAt(QBWorldObjectClient target)
    {
        var eye = Camera.Main!.Transform;
        var (wanted, angles) =
            (Rotations.ToAngles(Rotations.Look(Vectors.Normalize(target.GetTargetPosition() - eye.Position))), eye.Angles);
        // Look gets the remaining turn from the current angles, not the wanted angles themselves:
        // first sideways around Y, then up or down around X.
        return StageSteps.Look(Numbers.AngleBetween(angles.Y, wanted.Y), Numbers.AngleBetween(angles.X, wanted.X));
    }
}
