/*
 * Answers a request for a story file by the rest of its path, which the library looks up: 404
 * where it knows none, 403 where the file has a key that the request doesn't show, else the file's
 * bytes.
 */
using System.Text;
using Velmora.LocalServer.Stories;

namespace Velmora.LocalServer;

/// <summary>Serves the files of stories, each under its hash.</summary>
internal static class StoryFiles
{
    public const string Folder = "/files/";

    private const string KeyHeader = "x-amz-server-side-encryption-customer-key";

    public static async Task Answer(HttpContext context, Library library)
    {
        if (library.FindFile(context.Request.Path.Value![Folder.Length..]) is not { } file)
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }

        // The header carries Base64 of the key's text as it stands, so a manifest's 32 hex digits
        // count as 32 bytes. Files with an empty key need no header.
        if (file.Key.Length > 0 && context.Request.Headers[KeyHeader] != Convert.ToBase64String(Encoding.UTF8.GetBytes(file.Key)))
        {
            context.Response.StatusCode = StatusCodes.Status403Forbidden;
            return;
        }

        // Headers must be set before the copy, as the first bytes of the body send them off.
        context.Response.Headers["x-amz-meta-customhash"] = file.Check();
        context.Response.ContentType = "application/octet-stream";
        context.Response.ContentLength = file.Size;
        await file.CopyTo(context.Response.Body);
    }
}
