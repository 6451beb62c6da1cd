using Microsoft.AspNetCore.Routing;

namespace Pavuro.Server;

/// <summary>
/// The HTTP services of one module. Requests arrive on any thread. They access running worlds through <see cref="RoomDirectory.Ask{T}"/>.
/// </summary>
public interface IWebEndpoints
{
    void Map(IEndpointRouteBuilder routes, GameServer server);
}
