using System.Globalization;
using System.Text;

namespace Pavuro.Client.World;

/// <summary>
/// A world as text, one line per object. If the texts are equal, two clients, or a client and the server, have the same world.
/// </summary>
public static class WorldListing
{
    /// <param name="withPlaces">Client and server compute positions differently, so their texts may differ at rounding borders.</param>
    public static string Of(IEnumerable<QBWorldObject> worldObjects, bool withPlaces = true)
    {
        var text = new StringBuilder();
        foreach (var wo in worldObjects.OrderBy(wo => wo.Id))
        {
            text.Append(CultureInfo.InvariantCulture,
                $"{wo.Id} in {wo.GroupId}: {wo.WorldObjectType} of {wo.OwnerActorNr}, item {wo.ItemId}");
            // Omits the pose of objects that move by themselves. The rotated point is the same for both quaternions of a rotation.
            if (withPlaces && wo is not QBWorldObjectClient { Group.MovesMembers: true })
                text.Append(CultureInfo.InvariantCulture,
                    $" at {Round(wo.Position)}, turned {Round(Vector3.Transform(new(1, 2, 3), wo.Rotation))}, scale {Round(wo.Scale)}");
            Append(text, wo.Data);
            foreach (var link in wo.OutputLinkRefs.OrderBy(link => link.Id))
                text.Append(CultureInfo.InvariantCulture, $" {link.Id}->{link.InputWOID}");
            foreach (var link in wo.ObjectLinkRefs.OrderBy(link => link.Id))
                text.Append(CultureInfo.InvariantCulture, $" {link.Id}:{link.ObjectConnectorWOID}=>{link.ObjectWOID}");
            text.Append('\n');
        }
        return text.ToString();
    }

    /// <summary>The texts are equal if two objects have the same settings.</summary>
    public static string Of(DataDictionary data)
    {
        var text = new StringBuilder();
        Append(text, data);
        return text.ToString();
    }

    /// <summary>Rounds to one decimal. Adding zero turns -0 into 0.</summary>
    static Vector3 Round(Vector3 value) => MathFunctions.RoundVector(value, 1) + Vector3.Zero;

    static void Append(StringBuilder text, DataDictionary? data)
    {
        text.Append(" {");
        foreach (var (name, value) in (data ?? []).OrderBy(entry => entry.Key, StringComparer.Ordinal))
        {
            text.Append(CultureInfo.InvariantCulture, $" {name} ");
            if (value is DataDictionary inner)
                Append(text, inner);
            else if (value is Array values)
                text.AppendJoin(',', values.Cast<object>().Select(part => Convert.ToString(part, CultureInfo.InvariantCulture)));
            else
                text.Append(CultureInfo.InvariantCulture, $"{value}");
        }
        text.Append(" }");
    }
}
