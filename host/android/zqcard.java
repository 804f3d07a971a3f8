package com.kt73.vor;

import android.content.ActivityNotFoundException;
import android.content.Context;
import android.content.Intent;
import android.net.Uri;
import android.os.Build;
import android.telephony.TelephonyManager;
import android.widget.Toast;

import androidx.core.content.FileProvider;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.util.stream.Stream;

/** The game's calls to the phone, on the game's thread. None of them waits for the UI thread. */
final class zqcard {
    static Context phone; // lives as long as the process
    private static int server; // the game server that the player has chosen

    static void nuvotiLoginOn(String unused) {
        GameActivity.withCurrent(Publisher::logIn);
    }

    static void nuvotiLoginOut(String unused) {
        GameActivity.withCurrent(activity -> Publisher.logOut());
    }

    static void gameUserCenterView() {
        int played = server;
        GameActivity.withCurrent(activity -> Publisher.showAccount(activity, played));
    }

    static void gameSendSelectSever(int chosen) {
        server = chosen;
    }

    static void gameBillingPage(String product, String price, String server, String player, String name, String level,
            String coins, String order, String version) {
        GameActivity.withCurrent(activity -> Publisher.takePayment(
                activity, product, price, server, player, name, level, coins, order, version));
    }

    /** Opens the address in another application, because the game's own views show only the publisher's pages. */
    static void OpenURL(String address) {
        GameActivity.withCurrent(activity -> {
            try {
                activity.startActivity(
                        new Intent(Intent.ACTION_VIEW, Uri.parse(address)).addCategory(Intent.CATEGORY_BROWSABLE));
            } catch (ActivityNotFoundException noBrowser) {
                Toast.makeText(activity, address, Toast.LENGTH_LONG).show();
            }
        });
    }

    /** Sends the picture that the game has saved in "shareshot/" to an application that the player picks. */
    static void gameSharePhoto(String greeting, String title, String story, String invitation, String button) {
        GameActivity.withCurrent(activity -> {
            Path lent = activity.getCacheDir().toPath().resolve("shared/picture.png");
            try (Stream<Path> pictures = Files.list(activity.getNoBackupFilesDir().toPath().resolve("shareshot"))) {
                Files.createDirectories(lent.getParent());
                // The folder contains only one picture.
                Files.copy(pictures.findAny().get(), lent, StandardCopyOption.REPLACE_EXISTING);
            } catch (IOException problem) {
                Toast.makeText(activity, problem.getMessage(), Toast.LENGTH_LONG).show();
                return;
            }
            Intent share = new Intent(Intent.ACTION_SEND).setType("image/png")
                    .putExtra(Intent.EXTRA_TEXT, greeting + ' ' + story + ' ' + invitation)
                    .putExtra(Intent.EXTRA_STREAM,
                            FileProvider.getUriForFile(activity, activity.getPackageName() + ".shared", lent.toFile()))
                    .addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION);
            activity.startActivity(Intent.createChooser(share, title));
        });
    }

    /**
     * Reports at once that the opening video has ended, since there is none. A video would have to play in a view above
     * the game, because another activity would pause the game.
     */
    static void playCGVideo() {
        Platform.ZQSendCGFinish();
    }

    static void cancelCGVideo() {
    }

    static void showKeyboard(int turn, String text) {
        GameActivity.withCurrent(activity -> activity.typing.show(turn, text));
    }

    static String getCarrierInfo() {
        return phone.getSystemService(TelephonyManager.class).getNetworkOperatorName();
    }

    /** "mobile" or "wifi", as far as an application can tell without a permission. */
    static String getNetworkStatus() {
        int state = phone.getSystemService(TelephonyManager.class).getDataState();
        return state == TelephonyManager.DATA_CONNECTED ? "mobile" : "wifi";
    }

    static String getDeviceType() {
        return Build.MODEL;
    }

    /** Free storage in megabytes. */
    static int GetFreeStorangeSize() {
        return (int) Math.min(phone.getNoBackupFilesDir().getUsableSpace() >> 20, Integer.MAX_VALUE);
    }
}
