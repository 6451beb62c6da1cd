using System.Globalization;
using System.Text;

namespace Pavuro.Client.World;

/// <summary>
/// A world as text, a line for each object. Two clients, or a client and the server, have the same world when the texts are equal.
/// </summary>
public static class WorldListing
{
    /// <param name="withPlaces">Client and server compute places in ways of their own: near a rounding border their texts may
    /// differ.</param>
    public static string Of(IEnumerable<QBWorldObject> worldObjects, bool withPlaces = true)
    {
        var text = new StringBuilder();
        foreach (var wo in worldObjects.OrderBy(wo => wo.Id))
        {
            text.Append(CultureInfo.InvariantCulture,
                $"{wo.Id} in {wo.GroupId}: {wo.WorldObjectType} of {wo.OwnerActorNr}, item {wo.ItemId}");
            // What goes by itself is elsewhere in the next moment. A turned point tells the same for both quaternions that stand for one
            // rotation.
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

    /// <summary>Of two objects that are set up alike, the texts are equal.</summary>
    public static string Of(DataDictionary data)
    {
        var text = new StringBuilder();
        Append(text, data);
        return text.ToString();
    }

    /// <summary>To a tenth; adding zero makes -0 one too.</summary>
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
