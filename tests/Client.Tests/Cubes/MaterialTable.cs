using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Cubes;

/// <summary>The server's materials as they reach the client.</summary>
static class MaterialTable
{
    public static ParameterTable Read() =>
        new MessageBody(new MessageWriter().Event(new MaterialsListed(Materials.Describe()))[2..]).ReadTable().Get<ParameterTable>(93);
}
