/*
 * Accepts finished message strings, with no severity or category beside them.
 */
namespace Pavuro.Client.Foundation;

public interface ILogger
{
    void Log(string message);
}
